import { isPlatformBrowser } from '@angular/common';
import { inject, NgModule, PLATFORM_ID } from '@angular/core';
import { MatIconRegistry } from '@angular/material/icon';
import { DomSanitizer } from '@angular/platform-browser';

const SETS: Record<string, string> = {
  mat_outline: 'material-outline',
  mat_solid: 'material-solid',
  iconsmind: 'iconsmind',
  feather: 'feather',
  heroicons_outline: 'heroicons-outline',
  heroicons_solid: 'heroicons-solid',
  heroicons_mini: 'heroicons-mini',
};

/** Registers the icon sets, one sprite each; an icon is named by its set, a colon and its name. */
@NgModule()
export class IconsModule {
  constructor() {
    const registry = inject(MatIconRegistry);
    const sanitizer = inject(DomSanitizer);
    if (!isPlatformBrowser(inject(PLATFORM_ID))) return;
    const sprite = (file: string) => sanitizer.bypassSecurityTrustResourceUrl(`assets/icons/${file}.svg`);
    registry.addSvgIconSet(sprite('material-twotone'));
    for (const [set, file] of Object.entries(SETS)) registry.addSvgIconSetInNamespace(set, sprite(file));
  }
}
