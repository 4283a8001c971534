export { LandingNavbarComponent } from './shell/landing-navbar.component';
