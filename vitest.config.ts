import { defineConfig } from 'vitest/config';

/** The server's tests and the browser tests; those of the client run through `ng test`. */
export default defineConfig({
  test: {
    projects: [
      { extends: './vitest-base.config.ts', test: { name: 'backend', include: ['backend/**/*.test.ts'] } },
      { extends: './vitest-base.config.ts', test: { name: 'browser', include: ['e2e/**/*.test.ts'] } },
    ],
  },
});
