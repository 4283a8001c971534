import { InputModalityDetector } from '@angular/cdk/a11y';
import {
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { MatDrawer, MatDrawerContainer, MatDrawerContent } from '@angular/material/sidenav';
import { ActivatedRoute, Router, RouterOutlet } from '@angular/router';
import { DrawerFocusDirective } from '../focus/drawer-focus.directive';
import { MediaWatcherService } from '../media/media-watcher.service';
import { ResizeHandleComponent, type ResizeRange } from '../resize/resize-handle.component';
import { IntroductionComponent, type Introduction } from './introduction.component';

/**
 * A list, and beside it the page of one of its records: the child route opens in a drawer, which covers the
 * list on narrow screens. The list goes inside. A child page may inject this component; its route lets
 * `leaveDetails` close the drawer first.
 */
@Component({
  selector: 'kit-list-drawer',
  imports: [
    DrawerFocusDirective,
    IntroductionComponent,
    MatDrawer,
    MatDrawerContainer,
    MatDrawerContent,
    ResizeHandleComponent,
    RouterOutlet,
  ],
  templateUrl: './list-drawer.component.html',
  host: { class: 'block h-full' },
})
export class ListDrawerComponent {
  private readonly media = inject(MediaWatcherService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly modality = inject(InputModalityDetector);

  /** Names the list for those who can't see it. */
  readonly label = input.required<string>();
  /** The key of local storage under which the width of the list is kept. */
  readonly widthKey = input.required<string>();
  /** Fills the space while no record is open. */
  readonly introduction = input.required<Introduction>();

  readonly opened = signal(false);
  protected readonly matDrawer = viewChild.required(MatDrawer);
  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');
  /** What the keyboard has opened the record with. */
  private opener?: HTMLElement;
  protected readonly range = computed(() => ({ key: this.widthKey(), initial: 400, min: 280, max: 600 }));
  protected readonly listWidth = linkedSignal(() => readWidth(this.range()));

  /** Whether there is room for list and record side by side. */
  isWide(): boolean {
    return this.media.matches('lg');
  }

  open(): void {
    this.opened.set(true);
    void this.matDrawer().open();
  }

  /** Resolves once the drawer is shut. */
  async close(): Promise<void> {
    this.opened.set(false);
    await this.matDrawer().close();
    // It may still be at what has closed the record, such as "Delete".
    if (this.opener && document.activeElement?.matches('body, mat-drawer *')) this.goBackTo(this.opener);
    this.opener = undefined;
  }

  /** Hands the keyboard on to an opened record, and gives it back when that is closed. */
  goOnAt(heading: HTMLElement): void {
    if (this.modality.mostRecentModality !== 'keyboard') return;
    const pressed = document.activeElement;
    const isFromList = pressed?.matches('a, button') && this.list().nativeElement.contains(pressed);
    if (isFromList && this.isWide()) this.opener = pressed as HTMLElement;
    else if (pressed !== document.body) return;
    heading.focus();
  }

  /** Its row may have gone, with the record or by a search: then the list begins anew. */
  private goBackTo(opener: HTMLElement): void {
    const list = this.list().nativeElement;
    if (!opener.isConnected) list.tabIndex = -1;
    (opener.isConnected ? opener : list).focus();
  }

  protected showList(): void {
    void this.router.navigate(['./'], { relativeTo: this.route });
  }
}

/** A width that can't be set here counts as none. */
function readWidth({ key, initial, min, max }: ResizeRange): number {
  const stored = parseInt(localStorage.getItem(key) ?? '', 10);
  return stored >= min && stored <= max ? stored : initial;
}
