import { Component } from '@angular/core';

/** Mark and name, in the picture that suits the scheme. */
@Component({
  selector: 'site-logo',
  template: `
    <img
      class="h-8 w-auto dark:hidden print:block"
      src="assets/images/logo/horizontal-dark.png"
      alt="zentaro"
      width="128"
      height="32"
      fetchpriority="high"
    />
    <img
      class="hidden h-8 w-auto dark:block print:hidden"
      src="assets/images/logo/horizontal.png"
      alt="zentaro"
      width="128"
      height="32"
      fetchpriority="high"
    />
  `,
})
export class SiteLogoComponent {}
