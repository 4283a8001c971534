/*
 * Lists the signed-in pages as children of one route, which draws the layout and carries the
 * guard, the resolvers and the providers they share. The resolvers finish before the layout is
 * first drawn, so the children can count on their data. Most entries come from `feature`, which
 * adds a title and `OnboardingGuard`: `advisor` with the name Research gets a title that begins
 * with Research. Those written out in full, such as the settings, do without that guard. The
 * sign-in itself is checked one level up, by `AuthGuard` where these routes are loaded.
 */
import { MatDialog } from '@angular/material/dialog';
import type { LoadChildren, Routes } from '@angular/router';
import { OnboardingGuard } from '../core/onboarding/onboarding.guard';
import { FORM_FIELD_DEFAULTS } from '../kit/form-field/form-field-defaults';
import { AdminGuard } from './guards/guards';
import { LayoutComponent } from './layout/layout.component';
import { FrameResolver, provideFrames } from './layout/signed-in-frames';
import { CountriesResolver } from './resolvers/countries.resolver';
import { AskAheadGuard, InitialDataResolver } from './resolvers/initial-data.resolver';

/** Who hasn't done the first steps yet is led to them. */
const feature = (path: string, name: string, loadChildren: LoadChildren) => ({
  path,
  title: `${name} | Zentaro`,
  canActivate: [OnboardingGuard],
  loadChildren,
});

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
        // Written without `feature`, since its guard leads people to the first steps and would
        // stand in front of them here too.
        loadComponent: () => import('./onboarding/onboarding.component').then((m) => m.OnboardingComponent),
        // Both loaders belong to the one route: the component is what the route draws, and the
        // module adds the child routes beneath it, so the component stays while its children
        // change.
        loadChildren: () => import('../onboarding/onboarding.module').then((m) => m.OnboardingModule),
      },
      feature('dashboard', 'Dashboard', () =>
        import('../dashboard/crypto.module').then((m) => m.CryptoModule),
      ),
      feature('crypto', 'Live trading', () =>
        import('../crypto/project.module').then((m) => m.ProjectModule),
      ),
      feature('exchanges', 'Exchanges', () =>
        import('../exchanges/exchanges.module').then((m) => m.ExchangesModule),
      ),
      feature('strategies', 'Strategies', () =>
        import('../strategies/strategies.module').then((m) => m.StrategiesModule),
      ),
      feature('agents', 'Agents', () => import('../agents/chat.module').then((m) => m.ChatModule)),
      feature('traders', 'Traders', () => import('../traders/traders.module').then((m) => m.TradersModule)),
      feature('optimize', 'Optimize', () =>
        import('../research/research.module').then((m) => m.ResearchModule),
      ),
      feature('copilot', 'Copilot', () => import('../copilot/copilot.module').then((m) => m.CopilotModule)),
      feature('optimization', 'Optimize', () =>
        import('../optimization/optimization.module').then((m) => m.OptimizationModule),
      ),
      feature('advisor', 'Research', () => import('../advisor/advisor.module').then((m) => m.AdvisorModule)),
      feature('extensions', 'Extensions', () =>
        import('../extensions/extensions.module').then((m) => m.ExtensionsModule),
      ),
      {
        path: 'docs/custom-extensions',
        title: 'Custom extensions | Zentaro',
        // The path has two segments and fits only when both are there. It loads a single component
        // because it has no child routes, and it opens before the first steps are done.
        loadComponent: () =>
          import('../extensions/guide/extension-guide.component').then((m) => m.ExtensionGuideComponent),
      },
      feature('notifications', 'Notifications', () =>
        import('../notifications/notifications.module').then((m) => m.NotificationsPageModule),
      ),
      feature('changelog', 'Changelog', () =>
        import('../changelog/changelog.module').then((m) => m.ChangelogModule),
      ),
      feature('reports', 'Reports', () => import('../reports/reports.module').then((m) => m.ReportsModule)),
      {
        path: 'tax',
        title: 'Tax | Zentaro',
        // Has no `OnboardingGuard`, so it can be opened with the first steps still undone.
        loadChildren: () => import('../tax/tax.module').then((m) => m.TaxModule),
      },
      {
        path: 'settings',
        title: 'Settings | Zentaro',
        // The module adds the last segment: `settings` alone is redirected to `settings/account`.
        // From there to `settings/security` the router keeps the same `SettingsComponent` and
        // changes its `section`, so the state of that component, such as its narrowed list of
        // panels, lasts from panel to panel.
        loadChildren: () => import('../settings/settings.module').then((m) => m.SettingsModule),
      },
      feature('affiliate', 'Affiliates', () =>
        import('../affiliates/affiliates.module').then((m) => m.AffiliatesModule),
      ),
      feature('scrumboard', 'Objectives', () =>
        import('../objectives/scrumboard.module').then((m) => m.ScrumboardModule),
      ),
      {
        path: 'manage',
        title: 'Manage | Zentaro',
        canActivate: [AdminGuard],
        // `AdminGuard` stands here in place of `OnboardingGuard`, so the first steps aren't asked
        // about on this entry.
        loadChildren: () => import('../manage/manage.module').then((m) => m.ManageModule),
      },
      feature('help-center', 'Help', () =>
        import('../help/help-center.module').then((m) => m.HelpCenterModule),
      ),
      feature('academy', 'Academy', () => import('../academy/academy.module').then((m) => m.AcademyModule)),
    ],
  },
] satisfies Routes;
