import { join } from 'node:path';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { reportLostFiles } from './scripts/lostTestFiles.ts';
import { startMessenger, stopMessenger } from './scripts/messengerCommands.ts';
import { CHROMIUM_ARGS, findChromium, findFirefox } from './scripts/packages.mjs';
import { clientOptions } from './vite.config.ts';

/** These tests run after all others, since each starts a browser and a messenger. */
const wholeClients = {
  sequence: { groupOrder: 1 },
  maxWorkers: 3,
  // Each of these tests does as much as a person in several minutes.
  testTimeout: 600_000,
  hookTimeout: 600_000,
  expect: { poll: { timeout: 120_000 } },
  environment: 'node',
  globalSetup: 'test/e2e/sharedBuild.ts',
};

export default defineConfig({
  ...clientOptions,
  // Each test sets the profile of the server that it connects to.
  define: { ...clientOptions.define, __SERVER_PROFILE__: 'globalThis.__SERVER_PROFILE__' },
  test: {
    setupFiles: ['test/setup.ts'],
    // Only a very busy machine needs this long.
    testTimeout: 120_000,
    hookTimeout: 120_000,
    browser: { connectTimeout: 600_000 },
    silent: 'passed-only',
    reporters: ['default', reportLostFiles()],
    expect: { poll: { timeout: 30_000 } },
    projects: [
      {
        extends: true,
        test: {
          name: 'node',
          environment: 'node',
          // Threads start faster than processes, which matters with this many files.
          pool: 'threads',
          include: ['{src,localServer,scripts,test}/**/*.test.ts'],
          exclude: ['**/*.browser.test.ts', 'test/e2e/**'],
        },
      },
      {
        extends: true,
        test: {
          ...wholeClients,
          name: 'e2e',
          include: ['test/e2e/**/*.test.ts'],
          // These tests are meant for Firefox. In Chromium, other tests play and send the same kinds of media.
          exclude: ['test/e2e/{playing,hiddenPixels}.test.ts'],
          provide: { browserName: 'chromium' },
        },
      },
      {
        extends: true,
        test: {
          ...wholeClients,
          name: 'firefox',
          include: findFirefox() ? ['test/e2e/{start,signIn,playing,hiddenPixels,writing}.test.ts'] : [],
          provide: { browserName: 'firefox' },
        },
      },
      {
        extends: true,
        optimizeDeps: { include: ['jsqr'] },
        // No test of a page starts the worker. `test/actions.ts` answers its calls.
        resolve: { alias: [{ find: /^[./\w]*\/callApi$/, replacement: join(import.meta.dirname, 'test/actions.ts') }] },
        test: {
          name: 'browser',
          include: ['{src,test}/**/*.browser.test.{ts,tsx}'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            commands: { startMessenger, stopMessenger },
            provider: playwright({
              launchOptions: {
                executablePath: findChromium(),
                // Lets calls connect on a machine without a network.
                args: [
                  ...CHROMIUM_ARGS,
                  '--allow-loopback-in-peer-connection',
                  '--autoplay-policy=no-user-gesture-required',
                ],
              },
            }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
    ],
  },
});
