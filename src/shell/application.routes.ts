import { MatDialog } from '@angular/material/dialog';
import type { Routes } from '@angular/router';
import { OnboardingGuard } from '../core/onboarding/onboarding.guard';
import { FORM_FIELD_DEFAULTS } from '../kit/form-field/form-field-defaults';
import { AdminGuard } from './guards/guards';
import { LayoutComponent } from './layout/layout.component';
import { FrameResolver, provideFrames } from './layout/signed-in-frames';
import { CountriesResolver } from './resolvers/countries.resolver';
import { AskAheadGuard, InitialDataResolver } from './resolvers/initial-data.resolver';

/** The signed-in application: its frames and its features. */
export default [
  {
    path: '',
    component: LayoutComponent,
    canActivate: [AskAheadGuard],
    resolve: { initialData: InitialDataResolver, countries: CountriesResolver, frame: FrameResolver },
    providers: [
      FORM_FIELD_DEFAULTS,
      MatDialog, // anew, so that what dialogs hold finds the providers of this place
      provideFrames(),
    ],
    children: [
      {
        path: 'onboarding',
        title: 'First steps | Zentaro',
        loadComponent: () => import('./onboarding/onboarding.component').then((m) => m.OnboardingComponent),
        loadChildren: () => import('../onboarding/onboarding.module').then((m) => m.OnboardingModule),
      },
      {
        path: 'dashboard',
        title: 'Dashboard | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../dashboard/crypto.module').then((m) => m.CryptoModule),
      },
      {
        path: 'crypto',
        title: 'Live trading | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../crypto/project.module').then((m) => m.ProjectModule),
      },
      {
        path: 'exchanges',
        title: 'Exchanges | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../exchanges/exchanges.module').then((m) => m.ExchangesModule),
      },
      {
        path: 'strategies',
        title: 'Strategies | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../strategies/strategies.module').then((m) => m.StrategiesModule),
      },
      {
        path: 'agents',
        title: 'Agents | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../agents/chat.module').then((m) => m.ChatModule),
      },
      {
        path: 'traders',
        title: 'Traders | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../traders/traders.module').then((m) => m.TradersModule),
      },
      {
        path: 'optimize',
        title: 'Optimize | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../research/research.module').then((m) => m.ResearchModule),
      },
      {
        path: 'copilot',
        title: 'Copilot | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../copilot/copilot.module').then((m) => m.CopilotModule),
      },
      {
        path: 'optimization',
        title: 'Optimize | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../optimization/optimization.module').then((m) => m.OptimizationModule),
      },
      {
        path: 'advisor',
        title: 'Research | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../advisor/advisor.module').then((m) => m.AdvisorModule),
      },
      {
        path: 'extensions',
        title: 'Extensions | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../extensions/extensions.module').then((m) => m.ExtensionsModule),
      },
      {
        path: 'docs/custom-extensions',
        title: 'Custom extensions | Zentaro',
        loadComponent: () =>
          import('../extensions/guide/extension-guide.component').then((m) => m.ExtensionGuideComponent),
      },
      {
        path: 'notifications',
        title: 'Notifications | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () =>
          import('../notifications/notifications.module').then((m) => m.NotificationsPageModule),
      },
      {
        path: 'changelog',
        title: 'Changelog | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../changelog/changelog.module').then((m) => m.ChangelogModule),
      },
      {
        path: 'reports',
        title: 'Reports | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../reports/reports.module').then((m) => m.ReportsModule),
      },
      {
        path: 'tax',
        title: 'Tax | Zentaro',
        loadChildren: () => import('../tax/tax.module').then((m) => m.TaxModule),
      },
      {
        path: 'settings',
        title: 'Settings | Zentaro',
        loadChildren: () => import('../settings/settings.module').then((m) => m.SettingsModule),
      },
      {
        path: 'affiliate',
        title: 'Affiliates | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../affiliates/affiliates.module').then((m) => m.AffiliatesModule),
      },
      {
        path: 'scrumboard',
        title: 'Objectives | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../objectives/scrumboard.module').then((m) => m.ScrumboardModule),
      },
      {
        path: 'manage',
        title: 'Manage | Zentaro',
        canActivate: [AdminGuard],
        loadChildren: () => import('../manage/manage.module').then((m) => m.ManageModule),
      },
      {
        path: 'help-center',
        title: 'Help | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../help/help-center.module').then((m) => m.HelpCenterModule),
      },
      {
        path: 'academy',
        title: 'Academy | Zentaro',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../academy/academy.module').then((m) => m.AcademyModule),
      },
    ],
  },
] satisfies Routes;
