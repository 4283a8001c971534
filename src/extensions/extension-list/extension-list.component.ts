/*
 * Shows the store's extensions grouped by type and reports the one that is picked. The store loads
 * and searches; this class keeps a grouped copy together with the sets of visible and unfolded
 * types, the query and the selected id. A new emission from the store rebuilds the groups, and
 * computed signals narrow them by type and then by search. The parent can set the selection and
 * ask for a regrouping.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatIcon } from '@angular/material/icon';
import { MatMenuModule } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import { SearchFieldComponent } from '../../kit/search-field/search-field.component';
import { StateComponent } from '../../kit/state/state.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import type { ExtensionType, ExtensionTypeGroup } from '../extension.record';
import type { Extension } from '../../records/extension';
import { ExtensionsService } from '../extensions.service';
import { ExtensionBadgesComponent } from './extension-badges.component';

/** All extensions by type, to be searched, narrowed down and picked from. */
@Component({
  selector: 'extension-list',
  imports: [
    ExtensionBadgesComponent,
    MatButton,
    MatCheckbox,
    MatIcon,
    MatIconButton,
    MatMenuModule,
    MatTooltip,
    SearchFieldComponent,
    StateComponent,
    TipDirective,
  ],
  templateUrl: './extension-list.component.html',
  host: { class: 'flex h-full flex-col' },
})
export class ExtensionListComponent {
  private readonly store = inject(ExtensionsService);

  readonly extensionSelected = output<Extension>();

  private readonly filterArea = viewChild.required<ElementRef<HTMLElement>>('filterArea');
  protected readonly loadState = this.store.loadState;
  protected readonly searchQuery = signal('');
  protected readonly extensionTypes = signal<ExtensionTypeGroup[]>([]);
  protected readonly visibleExtensionTypes = signal<ReadonlySet<ExtensionType>>(new Set());
  protected readonly expandedSections = signal<ReadonlySet<ExtensionType>>(new Set());
  protected readonly selectedExtensionId = signal('');
  protected readonly showFilterDropdown = signal(false);

  /**
   * The count is that of the whole group and does not shrink with a search.
   */
  protected readonly availableTypeFilters = computed(() =>
    this.extensionTypes().map(({ id, name, extensions }) => ({
      id,
      name,
      count: extensions.length,
      visible: this.visibleExtensionTypes().has(id),
    })),
  );
  protected readonly hiddenTypes = computed(
    () => this.availableTypeFilters().filter(({ visible }) => !visible).length,
  );
  /** What is on show: a search leaves out the groups in which it finds nothing. */
  protected readonly filteredExtensionTypes = computed(() => {
    const groups = this.extensionTypes().filter(({ id }) => this.visibleExtensionTypes().has(id));
    const query = this.searchQuery();
    // A query of mere spaces counts as no search, and groups without extensions then stay on show.
    if (!query.trim()) return groups;
    // Matches by object identity, so the search must return the same objects that the groups hold,
    // not copies.
    const found = new Set(this.store.searchExtensions(query));
    return groups
      .map((group) => ({ ...group, extensions: group.extensions.filter((one) => found.has(one)) }))
      .filter(({ extensions }) => extensions.length);
  });

  constructor() {
    // Subscribed before reload, so that what the loading emits is not missed.
    this.store.extensions$.pipe(takeUntilDestroyed()).subscribe(() => this.loadExtensionTypes());
    this.reload();

    // The list is new, and at its start, each time the way leads from the catalogue to an extension.
    const host: HTMLElement = inject(ElementRef).nativeElement;
    // The marked row has to be in the DOM before it can be scrolled to, hence after rendering.
    // With 'nearest' a row already in view does not move.
    afterRenderEffect(() => {
      if (this.selectedExtensionId() && this.loadState() === 'loaded')
        host.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest' });
    });
    // The listeners exist only while the dropdown is open; the cleanup takes them off when it
    // closes or the component is destroyed.
    effect((onCleanup) => {
      if (!this.showFilterDropdown()) return;
      const area = this.filterArea().nativeElement;
      // Clicks within the filter area leave the dropdown open, so several types can be toggled in
      // a row.
      const closeFromOutside = ({ target }: Event) => {
        if (!area.contains(target as Node)) this.showFilterDropdown.set(false);
      };
      const closeWithKey = (event: KeyboardEvent) => {
        if (event.key !== 'Escape') return;
        event.stopPropagation(); // the drawer around the list would close too
        this.showFilterDropdown.set(false);
      };
      document.addEventListener('click', closeFromOutside);
      area.addEventListener('keydown', closeWithKey);
      onCleanup(() => {
        document.removeEventListener('click', closeFromOutside);
        area.removeEventListener('keydown', closeWithKey);
      });
    });
  }

  setSelectedExtension(id: string): void {
    this.selectedExtensionId.set(id);
  }

  /** Groups anew what the store holds, with every type shown and unfolded. */
  loadExtensionTypes(): void {
    // Hidden types and folded sections are reset along with the groups: an earlier choice does not
    // survive a regrouping.
    const groups = this.store.getExtensionTypes();
    const ids = groups.map(({ id }) => id);
    this.extensionTypes.set(groups);
    this.visibleExtensionTypes.set(new Set(ids));
    this.expandedSections.set(new Set(ids));
  }

  protected reload(): void {
    this.store.loadExtensions().catch(() => undefined); // logged already; the list tells it while it is empty
  }

  protected addExtension(): void {
    this.store.createNewExtension();
    // The draft must be in the store by now, as it is read back at once and then goes the same way
    // as a picked extension.
    this.selectExtension(this.store.currentExtension()!);
  }

  protected selectExtension(extension: Extension): void {
    this.selectedExtensionId.set(extension._id);
    this.extensionSelected.emit(extension);
  }

  protected toggleSection(type: ExtensionType): void {
    // Folding is separate from visibility: a folded type still counts as shown in the filter.
    this.expandedSections.update((types) => toggled(types, type));
  }

  protected toggleType(type: ExtensionType): void {
    this.visibleExtensionTypes.update((types) => toggled(types, type));
  }

  protected showAllTypes(): void {
    this.visibleExtensionTypes.set(new Set(this.extensionTypes().map(({ id }) => id)));
  }

  protected handleSearchKey(event: KeyboardEvent): void {
    // Any key pressed in the search closes the filter dropdown, not just Escape.
    this.showFilterDropdown.set(false);
    if (event.key !== 'Escape') return;
    event.preventDefault();
    // With text in the field, the first Escape clears it and goes no further; a second one finds
    // it empty and may close the drawer.
    if (this.searchQuery()) event.stopPropagation(); // the drawer around the list would close
    this.searchQuery.set('');
  }
}

/**
 * Returns a copy with the entry flipped, since a signal would not notice a change inside the same
 * set. From {a, b}, toggling b gives {a}, and toggling it again gives {a, b}.
 */
function toggled<T>(set: ReadonlySet<T>, entry: T): ReadonlySet<T> {
  const next = new Set(set);
  if (!next.delete(entry)) next.add(entry);
  return next;
}
