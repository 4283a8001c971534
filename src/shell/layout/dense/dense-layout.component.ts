import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { MediaWatcherService } from '../../../kit/media/media-watcher.service';
import { FramedLayout } from '../framed-layout';
import { VERTICAL_PARTS } from '../parts/frame-parts';

/** Icons beside the page, with their names while the pointer rests on them, or always. */
@Component({
  selector: 'dense-layout',
  imports: [MatIcon, MatIconButton, MatTooltip, VERTICAL_PARTS],
  templateUrl: './dense-layout.component.html',
})
export class DenseLayoutComponent extends FramedLayout {
  protected readonly navigationAppearance = signal<'dense' | 'default'>('dense');

  constructor() {
    super();
    // The user's own choice holds until the window reaches another size.
    inject(MediaWatcherService)
      .onMediaChange$.pipe(takeUntilDestroyed())
      .subscribe((reached) => this.navigationAppearance.set(reached.includes('md') ? 'dense' : 'default'));
  }

  toggleNavigationAppearance(): void {
    this.navigationAppearance.update((appearance) => (appearance === 'dense' ? 'default' : 'dense'));
  }
}
