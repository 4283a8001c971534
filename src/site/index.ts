export { LandingNavbarComponent } from './shell/frame/landing-navbar.component';
export { SeoService } from './shell/seo/seo.service';
