import { defineConfig } from 'vitest/config';

/** What holds for all tests. They are patient, since other work may keep the machine busy. */
export default defineConfig({
  test: {
    testTimeout: 60_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 20_000 } },
  },
});
