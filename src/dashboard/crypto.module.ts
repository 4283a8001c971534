import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { CryptoComponent } from './crypto.component';

const routes: Routes = [{ path: '', component: CryptoComponent }];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CryptoModule {}
