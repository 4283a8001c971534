import { FetchBackend, HttpBackend, type HttpRequest } from '@angular/common/http';
import {
  DOCUMENT,
  ErrorHandler,
  inject,
  NgModule,
  REQUEST_CONTEXT,
  RESPONSE_INIT,
  Service,
} from '@angular/core';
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

/** The site's own files are read from the server that draws the page, not at the address at which visitors reach it. */
@Service({ autoProvided: false })
class OwnFiles extends FetchBackend {
  private readonly site = `${inject(DOCUMENT).location.origin}/`;
  private readonly here = (inject(REQUEST_CONTEXT) as { here: string } | null)?.here;

  override handle(request: HttpRequest<unknown>) {
    const isOwn = request.url.startsWith(this.site);
    const url = isOwn && this.here ? `${this.here}/${request.url.slice(this.site.length)}` : request.url;
    return super.handle(request.clone({ url }));
  }
}

@NgModule({
  imports: [AppModule],
  providers: [
    provideServerRendering(withRoutes(serverRoutes)),
    { provide: ErrorHandler, useClass: PartsMissing },
    { provide: HttpBackend, useClass: OwnFiles },
  ],
  bootstrap: [AppComponent],
})
class AppServerModule {}

export default AppServerModule;
