import { NgModule } from '@angular/core';
import { MatIconRegistry } from '@angular/material/icon';
import { SpriteIcons } from './sprite-icons';

/** Draws the application's icons from its own sets; an icon is named by its set, a colon and its name. */
@NgModule({ providers: [{ provide: MatIconRegistry, useExisting: SpriteIcons }] })
export class IconsModule {}
