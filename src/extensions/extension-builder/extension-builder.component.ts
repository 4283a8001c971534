/*
 * Joins the list of extensions with a home page and an editor, and keeps both in step with the
 * address. A route change or a pick from the list ends in one of three states: home, new or edit.
 * The extension being edited lives in ExtensionsService; this class adds the raw text of its
 * OpenAPI document, the flags for running requests, and the rules for what may be saved, installed
 * or shared. Edits go to the store as they are typed and reach the server by way of saveExtension.
 */
import { Component, computed, effect, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { messageOf } from '../../core/backend/failure';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatFormField, MatInput } from '@angular/material/input';
import { MatSidenavModule } from '@angular/material/sidenav';
import { MatTooltip } from '@angular/material/tooltip';
import { ActivatedRoute, Router } from '@angular/router';
import { NoticesService } from '../../core/notices/notices.service';
import { DrawerFocusDirective } from '../../kit/focus/drawer-focus.directive';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { OWN_AUTHOR } from '../extension.record';
import type { Extension } from '../../records/extension';
import { ExtensionListComponent } from '../extension-list/extension-list.component';
import { ExtensionsService } from '../extensions.service';
import { ExtensionFieldsComponent } from './extension-fields.component';
import { ExtensionHomeComponent } from './extension-home.component';
import { findSpecErrors, sampleSpec, written } from './open-api';

/** The catalogue of extensions and, beside it, the one that is being looked at or made. */
@Component({
  selector: 'extension-builder',
  imports: [
    DrawerFocusDirective,
    ExtensionFieldsComponent,
    ExtensionHomeComponent,
    ExtensionListComponent,
    MatButton,
    MatFormField,
    MatIcon,
    MatIconButton,
    MatInput,
    MatSidenavModule,
    MatTooltip,
  ],
  templateUrl: './extension-builder.component.html',
  host: { class: 'block h-full' },
})
export class ExtensionBuilderComponent {
  protected readonly store = inject(ExtensionsService);
  private readonly notices = inject(NoticesService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly media = inject(MediaWatcherService);

  private readonly list = viewChild(ExtensionListComponent);
  protected readonly isHome = signal(true);
  protected readonly isEdit = signal(false);
  protected readonly isSaving = signal(false);
  /** Whether the open one is being installed or uninstalled. */
  protected readonly isChanging = signal(false);
  /**
   * The id to mark in the list; empty when nothing saved is open.
   */
  private readonly highlighted = signal('');

  /** There is room for the list beside the extension, or it slides over it. */
  protected readonly drawerMode = computed(() => (this.media.matches('lg') ? 'side' : 'over'));
  /**
   * The user can open and close the drawer freely, but a change of mode resets it: open when it
   * becomes 'side', closed when it becomes 'over'.
   */
  protected readonly drawerOpened = linkedSignal(() => this.drawerMode() === 'side');

  protected readonly extension = this.store.currentExtension;
  /** Sharing an extension writes another author into it; whose it is shows in how it was opened. */
  private readonly opened = this.store.openedExtension;
  /**
   * Follows the opened extension and not the current one, which changes with the edits. Text that
   * does not parse can thus stay in the field until another extension is opened.
   */
  protected readonly specText = linkedSignal(() => written(this.opened()?.openApiSpec));

  protected readonly isCurrentExtensionEditable = computed(() => {
    const opened = this.opened();
    return !!opened && this.store.canEditExtension(opened);
  });
  protected readonly isCustomExtension = computed(() => this.extension()?.type === 'custom');
  protected readonly isExtensionCreatedByUser = computed(() => this.opened()?.author === OWN_AUTHOR);
  /**
   * Differs from isWithdrawn in the public flag: somebody else's custom extension is either still
   * shared, or no longer shared but still installed.
   */
  protected readonly isViewingPublicExtension = computed(
    () => this.isCustomExtension() && !!this.extension()?.public && !this.isExtensionCreatedByUser(),
  );
  protected readonly isExtensionInstalled = computed(() => !!this.extension()?.isInstalled);
  /** Somebody else's that can only be uninstalled any more. */
  protected readonly isWithdrawn = computed(
    () =>
      this.isCustomExtension() &&
      this.isExtensionInstalled() &&
      !this.extension()?.public &&
      !this.isExtensionCreatedByUser(),
  );
  protected readonly canInstallExtension = computed(
    () => !!this.extension()?.canInstall && !this.isExtensionCreatedByUser(),
  );
  protected readonly getOpenApiSpecErrors = computed(() => findSpecErrors(this.specText()));
  /**
   * Errors in the document block saving for custom extensions alone; other types are saved
   * whatever the text says.
   */
  protected readonly canSave = computed(
    () =>
      this.store.isCurrentExtensionDirty() &&
      !this.isSaving() &&
      this.isCurrentExtensionEditable() &&
      !(this.isCustomExtension() && this.getOpenApiSpecErrors().length),
  );
  protected readonly saveLabel = computed(() =>
    this.isSaving() ? 'Saving...' : `${this.isEdit() ? 'Update' : 'Create'} Extension`,
  );

  constructor() {
    // By the router's default, going from one id to another reuses this instance, so the
    // parameters are watched rather than read once. The 'new' route has no id and is told apart by
    // its configured path.
    this.route.paramMap.pipe(takeUntilDestroyed()).subscribe((params) => {
      if (this.route.snapshot.routeConfig?.path === 'new') this.setComponentState('new');
      else this.enter(params.get('id') ?? '');
    });
    // The list is a view child and does not exist yet while the constructor runs. The effect
    // passes the id on once the list is there, and again when either changes.
    effect(() => this.list()?.setSelectedExtension(this.highlighted()));
  }

  /**
   * In the 'new' state both flags are false, and a fresh draft replaces the current extension in
   * the store.
   */
  setComponentState(state: 'home' | 'new' | 'edit'): void {
    this.isHome.set(state === 'home');
    this.isEdit.set(state === 'edit');
    if (state !== 'new') return;
    this.store.createNewExtension();
    this.highlighted.set('');
  }

  protected selectExtension(extension: Extension): void {
    if (this.drawerMode() === 'over') this.drawerOpened.set(false);
    // A draft has no id and so no address of its own; it goes to the 'new' page.
    if (!extension._id) return this.createNew();
    this.show(extension);
    void this.router.navigate(['/extensions', extension._id]);
  }

  protected createNew(): void {
    // Called directly because the router by default ignores a navigation to the address it is
    // already at; a second click on 'new' would otherwise start no fresh draft.
    this.setComponentState('new');
    void this.router.navigateByUrl('/extensions/new', { replaceUrl: true });
  }

  protected discard(): void {
    void this.router.navigateByUrl('/extensions');
  }

  protected async saveExtension(): Promise<void> {
    if (this.isSaving()) return;
    if (!this.isCurrentExtensionEditable())
      return this.notices.tell('This extension is read-only and cannot be saved', 'warning', 3000);
    // A name of nothing but spaces counts as missing, and so does having no extension at all.
    if (!this.extension()?.name.trim()) return this.notices.tell('Extension name is required', 'error', 3000);

    // Settled before the request, since the user may move to another state while it runs.
    const done = this.isEdit() ? 'updated' : 'created';
    this.isSaving.set(true);
    try {
      await this.store.saveCurrentExtension();
      this.notices.tell(`Extension ${done} successfully`, 'success', 3000);
      // Regroups the list from the store, so that a new or renamed extension appears in its place.
      this.list()?.loadExtensionTypes();
      void this.router.navigateByUrl('/extensions');
    } catch (error) {
      console.error('Error saving extension:', error);
      this.notices.tell(`Error saving extension: ${messageOf(error, 'Unknown error')}`, 'error', 4000);
    } finally {
      this.isSaving.set(false);
    }
  }

  /** Takes over what is typed as soon as it can be read; until then the extension keeps its last document. */
  protected writeSpec(text: string): void {
    // The text is kept first, even when it does not parse, so that typing is not undone and
    // getOpenApiSpecErrors can judge it.
    this.specText.set(text);
    try {
      this.store.updateCurrentExtension({ openApiSpec: JSON.parse(text) });
    } catch (error) {
      console.warn('Invalid JSON in OpenAPI spec:', error);
    }
  }

  /**
   * Parses before it writes, so invalid text is left as it was. A line such as {"a":1} comes back
   * spread over three lines, indented by two spaces.
   */
  protected formatOpenApiSpec(): void {
    let document: unknown;
    try {
      document = JSON.parse(this.specText());
    } catch {
      return this.notices.tell('Invalid JSON format', 'error', 3000);
    }
    this.writeSpec(JSON.stringify(document, null, 2));
  }

  /**
   * Replaces whatever document was there; an extension has to be open.
   */
  protected generateSampleSpec(): void {
    this.writeSpec(written(sampleSpec(this.extension()!)));
  }

  protected openCustomExtensionDocs(): void {
    window.open('/docs/custom-extensions', '_blank');
  }

  /** Opens what the address names, if the list has it. */
  private enter(id: string): void {
    // An empty id is falsy and skips the lookup, which leads to the home state without a redirect.
    const extension = id && this.store.getExtensionById(id);
    if (extension) return this.show(extension);
    this.setComponentState('home');
    this.highlighted.set('');
    if (id) void this.router.navigateByUrl('/extensions', { replaceUrl: true }); // else Back would lead here again
  }

  /**
   * Store, state and highlight are set together here, so that the list marks the extension the
   * editor holds.
   */
  private show(extension: Extension): void {
    this.store.setCurrentExtension(extension);
    this.setComponentState('edit');
    this.highlighted.set(extension._id);
  }

  protected async changeInstallation(change: 'install' | 'uninstall'): Promise<void> {
    if (this.isChanging()) return;
    this.isChanging.set(true);
    // The id and the withdrawn state are taken before the request, because what is open may have
    // changed by the time it answers.
    const id = this.extension()!._id;
    const wasWithdrawn = this.isWithdrawn();
    try {
      // The change names the store method and words the notice: 'install' calls installExtension
      // and reads 'installed', or 'installing' on failure.
      const changed = await this.store[`${change}Extension`](id);
      this.notices.tell(`Extension ${change}ed successfully`, 'success', 3000);
      // The user may have opened another one meanwhile.
      if (this.extension()?._id !== id) return;
      if (wasWithdrawn)
        this.discard(); // out of the user's reach from now on
      else this.store.setCurrentExtension(changed);
    } catch {
      this.notices.tell(`Error ${change}ing extension`, 'error', 3000);
    } finally {
      this.isChanging.set(false);
    }
  }
}
