import { GlossaryLinksDirective } from '../glossary/glossary-links.directive';
import { SiteActionsComponent } from './site-actions.component';
import { SiteCardsComponent } from './site-cards.component';
import { SiteChipsComponent } from './site-chips.component';
import { SiteComparisonComponent } from './site-comparison.component';
import { SiteFiguresComponent } from './site-figures.component';
import { SiteIconComponent } from './site-icon.component';
import { SiteLinkDirective } from './site-link.directive';
import { SiteLinksComponent } from './site-links.component';
import { SitePageComponent } from './site-page.component';
import { SitePanelComponent } from './site-panel.component';
import { SitePanelsComponent } from './site-panels.component';
import { SitePointsComponent } from './site-points.component';
import { SiteQuestionsComponent } from './site-questions.component';
import { SiteScreenComponent } from './site-screen.component';
import { SiteSearchComponent } from './site-search.component';
import { SiteSectionComponent } from './site-section.component';
import { SiteTableComponent } from './site-table.component';
import { SiteTextComponent } from './site-text.component';
import { SiteToComeComponent } from './site-to-come.component';
import { SiteTrailComponent } from './site-trail.component';
import { SiteVoicesComponent } from './site-voices.component';
import { StarsComponent } from './stars.component';

/** What public pages are made of. A page that imports all of it is still built with those alone that it uses. */
export const SITE_PARTS = [
  GlossaryLinksDirective,
  SiteActionsComponent,
  SiteCardsComponent,
  SiteChipsComponent,
  SiteComparisonComponent,
  SiteFiguresComponent,
  SiteIconComponent,
  SiteLinkDirective,
  SiteLinksComponent,
  SitePageComponent,
  SitePanelComponent,
  SitePanelsComponent,
  SitePointsComponent,
  SiteQuestionsComponent,
  SiteScreenComponent,
  SiteSearchComponent,
  SiteSectionComponent,
  SiteTableComponent,
  SiteTextComponent,
  SiteToComeComponent,
  SiteTrailComponent,
  SiteVoicesComponent,
  StarsComponent,
];
