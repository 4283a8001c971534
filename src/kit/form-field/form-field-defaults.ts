import type { Provider } from '@angular/core';
import { MAT_FORM_FIELD_DEFAULT_OPTIONS } from '@angular/material/form-field';

/**
 * The one look of all fields. Provided where fields first appear, not in the root: that would pull the
 * fields themselves into the first download.
 */
export const FORM_FIELD_DEFAULTS: Provider = {
  provide: MAT_FORM_FIELD_DEFAULT_OPTIONS,
  useValue: {
    appearance: 'outline',
    floatLabel: 'always',
    subscriptSizing: 'dynamic',
    hideRequiredMarker: true,
  },
};
