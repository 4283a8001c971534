import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { MatIconRegistry } from '@angular/material/icon';
import { DomSanitizer } from '@angular/platform-browser';
import { of, share, switchMap, tap, type Observable } from 'rxjs';

const SETS: Record<string, string> = {
  '': 'material-twotone',
  mat_outline: 'material-outline',
  mat_solid: 'material-solid',
  iconsmind: 'iconsmind',
  feather: 'feather',
  heroicons_outline: 'heroicons-outline',
  heroicons_solid: 'heroicons-solid',
  heroicons_mini: 'heroicons-mini',
};

/** The sprites' texts by their files, kept beyond one application: the server draws many pages from one reading. */
const TEXTS = new Map<string, string>();

/**
 * Icons from one sprite for each set. A sprite holds hundreds: only the icons that are shown are cut from its text and
 * made into elements, for all of them would hold up the first view.
 */
@Injectable({ providedIn: 'root' })
export class SpriteIcons extends MatIconRegistry {
  private readonly http = inject(HttpClient);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly readings = new Map<string, Observable<string>>();
  private readonly cut = new Set<string>();

  override getNamedSvgIcon(name: string, set = ''): Observable<SVGElement> {
    const known = `${set}:${name}`;
    if (this.cut.has(known) || !Object.hasOwn(SETS, set)) return super.getNamedSvgIcon(name, set);
    return this.sprite(SETS[set]).pipe(
      switchMap((sprite) => {
        const icon = cutIcon(sprite, name);
        if (icon) {
          this.addSvgIconLiteralInNamespace(set, name, this.sanitizer.bypassSecurityTrustHtml(icon));
          this.cut.add(known);
        }
        return super.getNamedSvgIcon(name, set);
      }),
    );
  }

  /** Reads a set before its first icon is drawn; whoever draws one hears of a failure. */
  prepare(set: string): void {
    this.sprite(SETS[set]).subscribe({ error: () => undefined });
  }

  private sprite(file: string): Observable<string> {
    const text = TEXTS.get(file);
    if (text) return of(text);
    let reading = this.readings.get(file);
    if (!reading) {
      reading = this.http.get(`assets/icons/${file}.svg`, { responseType: 'text' }).pipe(
        tap((sprite) => TEXTS.set(file, sprite)),
        share(),
      );
      this.readings.set(file, reading);
    }
    return reading;
  }
}

function cutIcon(sprite: string, name: string): string | undefined {
  const mark = `<svg id="${name}"`;
  const start = sprite.indexOf(mark);
  if (start < 0) return undefined;
  return `<svg${sprite.slice(start + mark.length, sprite.indexOf('</svg>', start))}</svg>`;
}
