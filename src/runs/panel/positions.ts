/*
 * Two ordered lists of places for a connected overlay, which takes the first that fits. Both try
 * the start edge on either side before the end edge.
 */
import type { ConnectedPosition } from '@angular/cdk/overlay';

function place(side: 'above' | 'below', edge: 'start' | 'end'): ConnectedPosition {
  // Opposite sides touch: an overlay below has its top at the origin's bottom.
  return side === 'below'
    ? { originX: edge, overlayX: edge, originY: 'bottom', overlayY: 'top' }
    : { originX: edge, overlayX: edge, originY: 'top', overlayY: 'bottom' };
}

export const BELOW_FIRST = [
  place('below', 'start'),
  place('above', 'start'),
  place('below', 'end'),
  place('above', 'end'),
];
export const ABOVE_FIRST = [
  place('above', 'start'),
  place('below', 'start'),
  place('above', 'end'),
  place('below', 'end'),
];
