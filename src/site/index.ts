export { LandingNavbarComponent } from './page/landing-navbar.component';
export { SeoService } from './seo/seo.service';
