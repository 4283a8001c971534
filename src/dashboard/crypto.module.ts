import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { askAhead } from './ask-ahead';
import { CryptoComponent } from './crypto.component';

const routes: Routes = [{ path: '', component: CryptoComponent, canActivate: [askAhead] }];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CryptoModule {}
