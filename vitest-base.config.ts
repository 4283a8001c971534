import { defineConfig } from 'vitest/config';

/** What holds for all tests: they are patient, since other work may keep the machine busy. */
export default defineConfig({
  test: {
    testTimeout: 480_000,
    hookTimeout: 480_000,
    expect: { poll: { timeout: 180_000 } },
  },
});
