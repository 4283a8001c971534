/*
 * Starts the clock, then bootstraps the root module; a failed bootstrap is only logged.
 */
import { platformBrowser } from '@angular/platform-browser';
import { startClock } from './kit/clock/current-time';
import { AppModule } from './shell/app.module';

startClock();

platformBrowser()
  .bootstrapModule(AppModule)
  .catch((error: unknown) => console.error(error));
