import { FormControl, FormRecord, Validators, type ValidatorFn } from '@angular/forms';
import type { ExchangeAccount } from '../../../records/exchange';
import { credentialsOf } from '../credentials';

/** Name and exchange of an account, and one control for each of its credentials, under that one's key. */
export type ExchangeForm = FormRecord<FormControl<string>>;
export type ExchangeValues = Record<string, string>;

/** The fields of credentials begin empty: what is held never comes back, and may stay as it is. */
export function exchangeFormOf(account: ExchangeAccount): ExchangeForm {
  const form: ExchangeForm = new FormRecord({
    _id: field(account._id),
    name: field(account.name, Validators.required),
    which: field(account.which, Validators.required),
  });
  for (const { key, held } of credentialsOf(account)) {
    form.addControl(key, held ? field('') : field('', Validators.required, Validators.pattern(/\S/)));
  }
  return form;
}

/**
 * What a save sends. An empty credential is left out, so that the held one stays. Blanks that were copied along with
 * one can't be seen in its field.
 */
export function changesOf(values: ExchangeValues, account: ExchangeAccount): Partial<ExchangeAccount> {
  return Object.fromEntries(
    Object.entries(values)
      .map(([key, value]) => [key, value.trim()] as const)
      .filter(([key, value]) => value || !account.requiredCredentials?.includes(key)),
  );
}

function field(value = '', ...validators: ValidatorFn[]): FormControl<string> {
  return new FormControl(value, { nonNullable: true, validators });
}
