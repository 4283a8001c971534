import { NgModule } from '@angular/core';
import { provideServerRendering, withRoutes } from '@angular/ssr';
import { AppComponent } from './shell/app.component';
import { AppModule } from './shell/app.module';
import { serverRoutes } from './shell/server-routes';

@NgModule({
  imports: [AppModule],
  providers: [provideServerRendering(withRoutes(serverRoutes))],
  bootstrap: [AppComponent],
})
class AppServerModule {}

export default AppServerModule;
