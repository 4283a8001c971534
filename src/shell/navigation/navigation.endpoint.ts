import type { InAppEndpoints } from '../../kit/endpoints/endpoints';
import { isNativePlatform } from '../../phone/platform';
import { MainNavigationItems } from './main-navigation';

/** Serves the main menu, the same in all four lists; phones have no academy. */
export class NavigationMockApi {
  constructor(endpoints: InAppEndpoints) {
    const items = MainNavigationItems.filter(({ id }) => id !== 'academy' || !isNativePlatform());
    endpoints.on('GET', 'api/common/navigation', () => [
      200,
      { compact: items, default: items, futuristic: items, horizontal: items },
    ]);
  }
}
