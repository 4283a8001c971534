/*
 * Registers the frames for the signed-in area and holds navigation back until the chosen one is
 * there. The provider gives the shared Frames service one ready frame and a loader for each of the
 * others; the resolver then works out the name and has it loaded. The layout component later finds
 * the frame in the same service.
 */
import {
  inject,
  provideEnvironmentInitializer,
  type EnvironmentProviders,
  type Provider,
} from '@angular/core';
import type { ResolveFn } from '@angular/router';
import { ConfigService } from '../../kit/config/config.service';
import { LoggerService } from '../../kit/logger/logger.service';
import { NAVIGATION_FOOTER } from '../../kit/navigation/vertical-navigation.component';
import { VersionFooterComponent } from '../widgets/version/version-footer.component';
import { CompactLayoutComponent } from './compact/compact-layout.component';
import { Frames } from './frames.service';
import { activePath, chooseLayout } from './layout-name';

/** The frames with a menu: the one that nearly everybody has is here at once. */
export function provideFrames(): (EnvironmentProviders | Provider)[] {
  return [
    { provide: NAVIGATION_FOOTER, useValue: VersionFooterComponent },
    provideEnvironmentInitializer(() =>
      inject(Frames).add(
        { compact: CompactLayoutComponent },
        {
          // Each key must be the layout's name, as load() looks loaders up by it. The import runs
          // at the first request; after that the stored class is used.
          dense: () => import('./dense/dense-layout.component').then((m) => m.DenseLayoutComponent),
          futuristic: () =>
            import('./futuristic/futuristic-layout.component').then((m) => m.FuturisticLayoutComponent),
          thin: () => import('./thin/thin-layout.component').then((m) => m.ThinLayoutComponent),
          classic: () => import('./classic/classic-layout.component').then((m) => m.ClassicLayoutComponent),
          classy: () => import('./classy/classy-layout.component').then((m) => m.ClassyLayoutComponent),
          centered: () =>
            import('./centered/centered-layout.component').then((m) => m.CenteredLayoutComponent),
          enterprise: () =>
            import('./enterprise/enterprise-layout.component').then((m) => m.EnterpriseLayoutComponent),
          material: () =>
            import('./material/material-layout.component').then((m) => m.MaterialLayoutComponent),
          modern: () => import('./modern/modern-layout.component').then((m) => m.ModernLayoutComponent),
        },
      ),
    ),
  ];
}

/** Waits for the frame that the user has chosen, so that no other one and no bare page is seen before it. */
export const FrameResolver: ResolveFn<null> = async (_route, { root }) => {
  // All injecting is done before the await, since the injection context is gone after it.
  const logger = inject(LoggerService);
  const frames = inject(Frames);
  // Takes the routes being entered, not those still shown. With 'dense' saved and nothing in route
  // or address, this gives 'dense'; for 'compact', load() returns at once.
  const name = chooseLayout(inject(ConfigService).config().layout, activePath(root));
  try {
    await frames.load(name);
  } catch (error) {
    // A failed load is logged and not thrown, so the page still opens.
    logger.error(`Could not load the layout ${name}`, error);
  }
  return null;
};
