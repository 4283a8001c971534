/*
 * Opens the overview of stored market data at the module's own root path.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { SystemStorageComponent } from './system-storage.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: SystemStorageComponent }])] })
export class StorageModule {}
