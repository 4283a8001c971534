import { ErrorHandler, inject, NgModule, RESPONSE_INIT, Service } from '@angular/core';
import { provideServerRendering, withRoutes } from '@angular/ssr';
import { AppComponent } from './shell/app.component';
import { AppModule } from './shell/app.module';
import { serverRoutes } from './shell/server-routes';

/** Where something fails, a part of the page is missing: it is sent as it is, but nobody keeps it. */
@Service({ autoProvided: false })
class PartsMissing extends ErrorHandler {
  private readonly answer = inject(RESPONSE_INIT);

  override handleError(error: unknown): void {
    super.handleError(error);
    (this.answer?.headers as Headers | undefined)?.set('Cache-Control', 'no-store');
  }
}

@NgModule({
  imports: [AppModule],
  providers: [
    provideServerRendering(withRoutes(serverRoutes)),
    { provide: ErrorHandler, useClass: PartsMissing },
  ],
  bootstrap: [AppComponent],
})
class AppServerModule {}

export default AppServerModule;
