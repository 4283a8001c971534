/*
 * Passes the glossary directive on to whatever imports this module.
 */
import { NgModule } from '@angular/core';
import { GlossaryLinksDirective } from './glossary-links.directive';

@NgModule({ imports: [GlossaryLinksDirective], exports: [GlossaryLinksDirective] })
export class GlossaryLinksModule {}
