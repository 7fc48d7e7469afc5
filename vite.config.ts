import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { defineConfig, type UserConfig } from 'vite';
import { bundleServiceWorker } from './scripts/client/bundleServiceWorker.ts';
import { compressFiles } from './scripts/client/compressFiles.ts';
import { contentSecurityPolicy } from './scripts/client/contentSecurityPolicy.ts';
import { digestTexts } from './scripts/client/digests.ts';
import { groupChatModules } from './scripts/client/groupChatModules.ts';
import { listAppFiles } from './scripts/client/listAppFiles.ts';
import { publishLicenses } from './scripts/client/publishLicenses.ts';
import { publishVersion } from './scripts/client/publishVersion.ts';

const root = fileURLToPath(new URL('.', import.meta.url));
const { version } = JSON.parse(readFileSync(new URL('package.json', import.meta.url), 'utf8')) as { version: string };

/** Options that the client's sources need everywhere: in the development server, releases, tests and benchmarks. */
export const clientOptions = {
  oxc: { jsx: { runtime: 'classic', pragma: 'Vexel.createElement', pragmaFrag: 'Vexel.Fragment', development: false } },
  worker: { format: 'es' },
  optimizeDeps: {
    // Vite would only find these packages when a worker or a late import needs them, and would then reload the page.
    include: [
      '@lottiefiles/dotlottie-web',
      '@noble/ciphers/aes.js',
      '@noble/hashes/legacy.js',
      '@noble/hashes/pbkdf2.js',
      '@noble/hashes/sha2.js',
      'croppie',
      'fflate',
      'idb-keyval',
      'music-metadata',
      'qr-code-styling',
    ],
  },
  define: {
    __APP_VERSION__: JSON.stringify(version),
    __TEXTS_ID__: JSON.stringify(digestTexts(root)),
    __RELEASE_TIMESTAMP__: 'undefined',
    __RELEASE_ID__: 'undefined',
    __SERVER_PROFILE__: 'undefined',
  },
} satisfies UserConfig;

const SERVER_FILES = `${join(root, 'data').replace(/[^\w/]/g, '?')}/**`;

/** From such names, the service worker knows that a file never changes. */
const outputNames = {
  hashCharacters: 'hex',
  entryFileNames: 'assets/[name]-[hash:20].js',
  chunkFileNames: 'assets/[name]-[hash:20].js',
  assetFileNames: 'assets/[name]-[hash:20][extname]',
} as const;

/**
 * Modules that do nothing when they are only imported. So a file only contains those whose exports it uses, not
 * everything that the same index exports.
 */
const PASSIVE_MODULES = /\/src\/(framework|shared|text|global\/(reducers|selectors|helpers)|app\/notifications)\//;

/** On a busy machine, the bundler would print its timings between the lines that people look for. */
const QUIET_CHECKS = { bundlerTimings: false };

export default defineConfig({
  ...clientOptions,
  // Relative addresses let a build work in any folder of a host, and from disk.
  base: './',
  worker: { ...clientOptions.worker, rolldownOptions: { output: outputNames, checks: QUIET_CHECKS } },
  // Otherwise the server would answer a request for a missing file with the page.
  appType: 'mpa',
  plugins: [
    contentSecurityPolicy(),
    bundleServiceWorker(),
    publishVersion(version),
    publishLicenses(),
    listAppFiles(),
    compressFiles(),
  ],
  server: {
    // Linux limits how many files can be watched, and there are thousands of emoji images.
    watch: { ignored: ['**/img-apple-*/**'] },
    // Pages on other ports of this machine can read the files that are served here. They must not get the keys and
    // messages of the local server.
    fs: {
      deny: ['.env', '.env.*', '*.{crt,pem,key,p12,pfx,cer,der}', '.npmrc', '.yarnrc.yml', '**/.git/**', SERVER_FILES],
    },
  },
  // Leaves `:dir()` as it is (bit 4). Its replacement for older browsers, a list of languages, would treat every text
  // on an Arabic page as right-to-left, and none on an English page.
  css: { lightningcss: { exclude: 4 } },
  build: {
    target: 'es2022',
    rolldownOptions: {
      output: { ...outputNames, codeSplitting: { groups: groupChatModules() } },
      // When modules are grouped by hand, another file than before may have to export them.
      preserveEntrySignatures: 'allow-extension',
      checks: QUIET_CHECKS,
      treeshake: { moduleSideEffects: [{ test: PASSIVE_MODULES, sideEffects: false }] },
    },
  },
});
