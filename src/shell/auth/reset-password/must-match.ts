import type { AbstractControl, ValidatorFn } from '@angular/forms';

/** Makes a group valid only while its second control repeats the first; the error stands at the second. */
export function mustMatch(firstName: string, secondName: string): ValidatorFn {
  return (group: AbstractControl) => {
    const first = group.get(firstName);
    const second = group.get(secondName);
    if (!first || !second) return null;
    if (second.hasError('mustMatch')) second.updateValueAndValidity({ onlySelf: true, emitEvent: false });
    if (!second.value?.length || second.value === first.value) return null;
    const error = { mustMatch: true };
    second.setErrors(error);
    return error;
  };
}
