import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { NgModule } from '@angular/core';
import { AuthInterceptor } from '../core/session/auth.interceptor';
import { inAppEndpointsInterceptor } from '../kit/endpoints/endpoints';
import { loadingBarInterceptor } from '../kit/loading-bar/loading-bar.service';

/** The way of every request: what the client answers itself needs no token. */
@NgModule({
  providers: [
    provideHttpClient(withInterceptors([loadingBarInterceptor, inAppEndpointsInterceptor, AuthInterceptor])),
  ],
})
export class AuthModule {}
