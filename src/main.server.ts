import { Injectable, NgModule } from '@angular/core';
import { MatIconRegistry } from '@angular/material/icon';
import { provideServerRendering, withRoutes } from '@angular/ssr';
import { EMPTY, type Observable } from 'rxjs';
import { AppComponent } from './shell/app.component';
import { AppModule } from './shell/app.module';
import { serverRoutes } from './shell/server-routes';

/** Pages from the server keep the place of each icon free; the browser draws them. */
@Injectable()
class NoIcons extends MatIconRegistry {
  override getNamedSvgIcon(): Observable<SVGElement> {
    return EMPTY;
  }
}

@NgModule({
  imports: [AppModule],
  providers: [
    { provide: MatIconRegistry, useClass: NoIcons },
    provideServerRendering(withRoutes(serverRoutes)),
  ],
  bootstrap: [AppComponent],
})
class AppServerModule {}

export default AppServerModule;
