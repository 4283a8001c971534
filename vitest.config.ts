import { defineConfig } from 'vitest/config';

/** The server's tests and the browser tests; those of the client run through `ng test`. */
export default defineConfig({
  test: {
    projects: [
      { test: { name: 'backend', include: ['backend/**/*.test.ts'], testTimeout: 30_000 } },
      {
        test: { name: 'browser', include: ['e2e/**/*.test.ts'], testTimeout: 120_000, hookTimeout: 120_000 },
      },
    ],
  },
});
