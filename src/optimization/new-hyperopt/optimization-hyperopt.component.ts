import { Component, inject } from '@angular/core';
import { HyperoptService } from '../../runs';
import { BenefitsComponent } from '../launch/benefits.component';
import { LaunchFrameComponent } from '../launch/launch-frame.component';
import { HYPEROPT_WORDS } from '../launch/launch-words';
import { RunLaunch } from '../launch/run-launch';

/** Starts a search for a strategy's best parameters. */
@Component({
  selector: 'optimization-hyperopt',
  imports: [BenefitsComponent, LaunchFrameComponent],
  template: `
    <launch-frame [launch]="this" [words]="words">
      <run-benefits
        heading="Infrastructure Info"
        text="Learn about the high-performance computing infrastructure powering your optimizations."
        [card]="card"
        [rows]="rows"
      />
    </launch-frame>
  `,
  host: { class: 'flex min-h-full flex-col' },
})
export class OptimizationHyperoptComponent extends RunLaunch {
  readonly hyperoptForm = this.form;

  protected readonly words = HYPEROPT_WORDS;
  protected readonly card: [string, string] = [
    'Machine Learning Infrastructure',
    'Find optimal parameters in minutes, not days. Accessible supercomputing without burning your CPU cores.',
  ];
  protected readonly rows = [
    { icon: 'cpu-chip', title: 'Up to 448 vCPU', text: 'Dedicated high-performance cores' },
    { icon: 'server-stack', title: 'Up to 6144 GB RAM', text: 'No memory limitations' },
    { icon: 'magnifying-glass', title: 'Bayesian Search', text: 'ML-powered parameter optimization' },
  ];

  constructor() {
    super('hyperopt', inject(HyperoptService));
  }
}
