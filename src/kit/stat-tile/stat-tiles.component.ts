import { Component, input } from '@angular/core';
import { StatTileComponent } from './stat-tile.component';

/** Tiles that show no more than a value each. How many stand in a row, their place says. */
@Component({
  selector: 'dl[statTiles]',
  imports: [StatTileComponent],
  template: `
    @for (tile of statTiles(); track tile.label) {
      <div statTile [hint]="tile.hint ?? ''" [label]="tile.label" [large]="large()">
        <span [class]="tile.tone ?? ''">{{ tile.value }}</span>
      </div>
    }
  `,
})
export class StatTilesComponent {
  readonly statTiles =
    input.required<readonly { label: string; value?: string | number; hint?: string; tone?: string }[]>();
  readonly large = input(false);
}
