/*
 * Keeps a list of triggers and a form that adds to it, both tied to the back end. The form's event
 * type decides which fields a condition can use, and a completed form becomes an entry in the
 * `triggers` model. An entry without `_id` is unsaved: switching or removing it touches the model
 * alone, and `persistAllTriggers` later creates it and writes the returned ids back.
 * `loadTriggersFromIds` replaces the saved entries and keeps the unsaved ones behind them.
 */
import {
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  model,
  signal,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import {
  type FormArray,
  FormGroupDirective,
  NonNullableFormBuilder,
  ReactiveFormsModule,
  Validators,
} from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatSelectModule } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { MatTooltip } from '@angular/material/tooltip';
import { BackendService, type Page } from '../../core/backend/backend.service';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import { RecordWrites } from '../../core/store/record-writes.service';
import { KeepsFocusDirective } from '../../kit/focus/keeps-focus.directive';
import { TipDirective } from '../../kit/tip/tip.directive';
import type { EventType, Trigger } from '../../records/trigger';
import {
  conditionsFrom,
  generateId,
  getOperatorLabel,
  operatorNeedsValue,
  operatorsFor,
  rowForField,
  toEntry,
  type TriggerEntry,
} from './trigger-entry';

/**
 * Reading, patching and removing go through `service()` with this path, and creating goes through
 * `RecordWrites` with the same one.
 */
const TRIGGERS = 'events/triggers';

/**
 * The triggers of the agent being designed. New ones stay here until the agent is saved; what is switched or
 * removed of the others changes on the back end at once.
 */
@Component({
  selector: 'triggers',
  imports: [
    KeepsFocusDirective,
    MatButton,
    MatIcon,
    MatIconButton,
    MatInputModule,
    MatProgressSpinner,
    MatSelectModule,
    MatSlideToggle,
    MatTooltip,
    ReactiveFormsModule,
    TipDirective,
  ],
  templateUrl: './triggers.component.html',
  host: { class: 'block @container' },
})
export class TriggersComponent {
  private readonly backend = inject(BackendService);
  private readonly records = inject(RecordWrites);
  private readonly snackBar = inject(SnackBarService);
  private readonly forms = inject(NonNullableFormBuilder);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef);

  /** Replaced by every change, never changed in place. */
  readonly triggers = model<TriggerEntry[]>([]);
  readonly disabled = input(false);

  protected readonly serviceEventTypes = signal<EventType[]>([]);
  protected readonly isLoading = signal(false);
  protected readonly newTriggerForm = this.forms.group({
    name: ['', Validators.required],
    description: '',
    prompt: ['', Validators.required],
    eventType: ['', Validators.required],
    enabled: true,
    conditions: this.forms.array<ReturnType<TriggersComponent['conditionRow']>>([]),
  });
  private readonly formDirective = viewChild.required(FormGroupDirective);
  /**
   * A control's value is no signal, so its changes are turned into one for the computed values
   * below. The initial value matches the empty string the control starts with.
   */
  private readonly selectedEventType = toSignal(this.newTriggerForm.controls.eventType.valueChanges, {
    initialValue: '',
  });
  protected readonly selectedType = computed(() =>
    this.serviceEventTypes().find(({ _id }) => _id === this.selectedEventType()),
  );
  /**
   * An example of { profit: { type: 'number' } } gives [{ name: 'profit', type: 'number' }];
   * without a chosen type the list is empty.
   */
  protected readonly availableFields = computed(() =>
    Object.entries(this.selectedType()?.example ?? {}).map(([name, field]) => ({ name, ...field })),
  );
  protected readonly operatorsFor = operatorsFor;
  protected readonly operatorNeedsValue = operatorNeedsValue;
  protected readonly getOperatorLabel = getOperatorLabel;

  constructor() {
    // Not awaited, since the method handles its own failures and reports them through `isLoading`
    // and a message.
    void this.loadServiceEventTypes();
    // Runs again whenever `disabled` changes. A disabled form counts as neither valid nor invalid,
    // so code that asks for `invalid` alone would let it pass.
    effect(() => {
      if (this.disabled()) this.newTriggerForm.disable();
      else this.newTriggerForm.enable();
    });
  }

  // ---- For the designer ----

  hasUnsavedTriggers(): boolean {
    return this.triggers().some(({ _id }) => !_id);
  }

  /** The first empty field of a trigger that was begun; then its form says what is missing. */
  unfinishedField(): HTMLElement | undefined {
    // `enabled` is left out because it starts as true and so says nothing about whether the user
    // began.
    const { conditions, enabled, ...texts } = this.newTriggerForm.getRawValue();
    // Spaces alone don't count as begun, but a condition row does, even one without a field.
    const isBegun = conditions.length > 0 || Object.values(texts).some((text) => text.trim());
    if (!isBegun || !this.newTriggerForm.invalid) return undefined;
    this.newTriggerForm.markAllAsTouched();
    // The form element carries `ng-invalid` as well; asking for `formControlName` passes over it
    // and finds the field itself.
    return this.host.nativeElement.querySelector<HTMLElement>('.ng-invalid[formControlName]')!;
  }

  /** Creates the unsaved entries, also the one that is written in full but not added yet, and gives the ids of all. What was created before a failure stays saved. */
  async persistAllTriggers(): Promise<string[]> {
    // Has to come before the copy below, or the entry just added would not be saved. An incomplete
    // form adds nothing.
    this.addTrigger();
    const entries = [...this.triggers()];
    try {
      // Saved one at a time, each result going into its own place. If the second of three new
      // entries fails, the first has its `_id` already, and the next call skips it and starts with
      // the second.
      for (const [place, entry] of entries.entries()) {
        if (entry._id) continue;
        const { name, description, prompt, eventType: eventTypeId, enabled, conditions } = entry;
        const data = { name, description, prompt, eventTypeId, enabled, conditions };
        const saved = await this.records.create<Trigger>(TRIGGERS, data, 'trigger');
        const { _id, eventBridgeRuleName, eventBridgeRuleArn } = saved;
        entries[place] = { ...entry, id: _id, _id, eventBridgeRuleName, eventBridgeRuleArn };
      }
      // By now each entry either had an `_id` or received one in the loop.
      return entries.map(({ _id }) => _id!);
    } catch (error) {
      console.error('Error persisting triggers:', error);
      this.notify('Failed to save some triggers');
      // Passed on so that the caller doesn't take the ids for complete.
      throw error;
    } finally {
      // Runs after success and failure alike, so ids received before an error reach the model and
      // those entries aren't created twice.
      this.triggers.set(entries);
    }
  }

  /**
   * Shows the stored triggers, without those that have been deleted since. Tells whether they could be read;
   * the list stays as it was if not.
   */
  async loadTriggersFromIds(ids: readonly string[] | undefined): Promise<boolean> {
    try {
      // Collected apart from the model, which changes only after the last read has succeeded.
      const entries: TriggerEntry[] = [];
      for (const id of ids ?? []) {
        const trigger = await this.service()
          .get<Trigger>(id)
          .catch((error) => {
            // Only a 404 means deleted and skips the one trigger; any other error ends the whole
            // load.
            if (error.code === 404) return undefined;
            throw error;
          });
        if (trigger) entries.push(toEntry(trigger));
      }
      // What was added while these were read is still to be saved.
      this.triggers.update((shown) => [...entries, ...shown.filter(({ _id }) => !_id)]);
      return true;
    } catch (error) {
      console.error('Error loading triggers:', error);
      this.notify('Failed to load triggers');
      return false;
    }
  }

  // ---- The form ----

  async loadServiceEventTypes(): Promise<void> {
    this.isLoading.set(true);
    try {
      const query = { enabled: true, $limit: 1000 };
      const page = await this.backend.app.service('events/types').find<Page<EventType>>({ query });
      this.serviceEventTypes.set(page.data ?? []);
    } catch (error) {
      console.error('Error loading service event types:', error);
      this.notify('Failed to load service event types');
    } finally {
      this.isLoading.set(false);
    }
  }

  protected get conditions(): FormArray<ReturnType<TriggersComponent['conditionRow']>> {
    return this.newTriggerForm.controls.conditions;
  }

  protected onConditionFieldChange(place: number, field: string): void {
    // `setValue` demands exactly the controls of the row, so `rowForField` must return the same
    // four keys as `conditionRow`. Operator and value start afresh: a number field gets "equals"
    // and 0.
    this.conditions.at(place).setValue(rowForField(field, this.selectedType()));
  }

  protected addTrigger(): void {
    // The second check is needed because a disabled form is not `invalid`.
    if (this.newTriggerForm.invalid || this.disabled()) return;
    const { conditions, ...fields } = this.newTriggerForm.getRawValue();
    // Without an `_id`, the entry counts as unsaved; the generated id only serves to find it in
    // the list.
    const entry = { id: generateId(), ...fields, conditions: conditionsFrom(conditions) };
    this.triggers.update((entries) => [...entries, entry]);
    // A reset would empty the rows but leave them standing, so they are taken out first.
    this.conditions.clear();
    this.formDirective().resetForm(); // with it, the fields forget that the form was submitted
    this.notify('Trigger added to agent (will be saved when agent is updated)');
  }

  // ---- The list ----

  protected async toggleTrigger(id: string): Promise<void> {
    const entry = this.find(id);
    if (!entry) return;
    const enabled = !entry.enabled;
    const state = enabled ? 'enabled' : 'disabled';
    // Shown before the back end has answered; the `catch` below puts the former state back.
    this.setEnabled(id, enabled);
    if (!entry._id) return this.notify(`Trigger ${state} (will be saved when agent is updated)`);
    try {
      await this.service().patch(entry._id, { enabled });
      this.notify(`Trigger ${state} successfully`);
    } catch (error) {
      console.error('Error updating trigger:', error);
      this.setEnabled(id, !enabled);
      this.notify('Failed to update trigger');
    }
  }

  protected async removeTrigger(id: string): Promise<void> {
    const entry = this.find(id);
    try {
      // Unlike switching, removal waits for the back end, so a failure leaves the entry in the
      // list.
      if (entry?._id) await this.service().remove(entry._id);
      this.triggers.update((entries) => entries.filter((one) => one._id !== id && one.id !== id));
      this.notify(entry?._id ? 'Trigger deleted successfully' : 'Trigger removed from agent');
    } catch (error) {
      console.error('Error deleting trigger:', error);
      this.notify('Failed to delete trigger');
    }
  }

  /**
   * Also gives "Unknown Event" while the types are still loading or could not be read.
   */
  protected getEventTypeDisplayName(id: string): string {
    const type = this.serviceEventTypes().find(({ _id }) => _id === id);
    return type ? `${type.service}.${type.event}` : 'Unknown Event';
  }

  /**
   * The type of the conditions array is derived from this method. `value` is typed by hand,
   * because the empty string alone would rule out the numbers and booleans a row may hold.
   */
  protected conditionRow() {
    return this.forms.group({
      field: '',
      type: 'string',
      operator: 'equals',
      value: this.forms.control<string | number | boolean>(''),
    });
  }

  /**
   * Either id will do, but saving replaces the local `id` with the `_id`, so a local id kept from
   * before finds nothing afterwards.
   */
  private find(id: string): TriggerEntry | undefined {
    return this.triggers().find((entry) => entry._id === id || entry.id === id);
  }

  /**
   * Copies the list and the entry, since a signal given the same array again would not notify its
   * readers.
   */
  private setEnabled(id: string, enabled: boolean): void {
    this.triggers.update((entries) =>
      entries.map((entry) => (entry._id === id || entry.id === id ? { ...entry, enabled } : entry)),
    );
  }

  private service() {
    return this.backend.app.service(TRIGGERS);
  }

  private notify(message: string): void {
    void this.snackBar.open(message);
  }
}
