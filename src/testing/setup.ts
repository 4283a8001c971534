import { environment } from '../core/environment';

/** The real back end, which the test command has started for all unit tests together. */
const url = process.env['BACKEND_URL'];
if (!url)
  throw new Error('BACKEND_URL is not set: run the tests with "npm test" or "node tools/test.mjs unit"');
Object.assign(environment.api, { url, ws: url });

// Nothing has a size in the tests' document, so none changes.
globalThis.ResizeObserver ??= class {
  observe(): void {}
  unobserve(): void {}
  disconnect(): void {}
};

// Many files of tests share one document: what one of them left there would be found by the next.
afterEach(() => document.body.replaceChildren());
