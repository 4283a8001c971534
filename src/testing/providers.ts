import { MATERIAL_ANIMATIONS } from '@angular/material/core';

/** What every test of the client has. Nothing moves in its document, so whoever waited for a movement's end would wait for ever. */
export default [{ provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } }];
