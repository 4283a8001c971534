/*
 * Shows the shared launch frame for a hyperopt, handing itself over as the launch; the form and
 * its handling come from the base class, which gets the run's kind and service here.
 */
import { Component, inject } from '@angular/core';
import { HyperoptService } from '../../runs';
import { LaunchFrameComponent } from '../launch/launch-frame.component';
import { RunLaunch } from '../launch/run-launch';

/** Starts a search for a strategy's best parameters. */
@Component({
  selector: 'optimization-hyperopt',
  imports: [LaunchFrameComponent],
  template: `<launch-frame [launch]="this" />`,
  host: { class: 'flex min-h-full flex-col' },
})
export class OptimizationHyperoptComponent extends RunLaunch {
  readonly hyperoptForm = this.form;

  constructor() {
    super('hyperopt', inject(HyperoptService));
  }
}
