import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { defineConfig, type UserConfig } from 'vite';
import { bundleServiceWorker } from './scripts/client/bundleServiceWorker.ts';
import { contentSecurityPolicy } from './scripts/client/contentSecurityPolicy.ts';
import { groupChatModules } from './scripts/client/groupChatModules.ts';
import { listAppFiles } from './scripts/client/listAppFiles.ts';
import { publishLicenses } from './scripts/client/publishLicenses.ts';
import { publishVersion } from './scripts/client/publishVersion.ts';

const { version } = JSON.parse(readFileSync(new URL('package.json', import.meta.url), 'utf8')) as { version: string };

/** What the client's sources need wherever they run: dev server, release build, tests, benchmarks. */
export const clientOptions = {
  oxc: { jsx: { runtime: 'classic', pragma: 'Vexel.createElement', pragmaFrag: 'Vexel.Fragment', development: false } },
  worker: { format: 'es' },
  optimizeDeps: {
    // Found only when a worker or a lazy import asks for them, they would make the page load again.
    include: [
      '@lottiefiles/dotlottie-web',
      '@noble/ciphers/aes.js',
      '@noble/hashes/legacy.js',
      '@noble/hashes/pbkdf2.js',
      '@noble/hashes/sha2.js',
      'croppie',
      'fflate',
      'idb-keyval',
      'mp4box',
      'music-metadata',
      'qr-code-styling',
    ],
  },
  define: {
    __APP_VERSION__: JSON.stringify(version),
    __RELEASE_TIMESTAMP__: 'undefined',
    __RELEASE_ID__: 'undefined',
    __SERVER_PROFILE__: 'undefined',
  },
} satisfies UserConfig;

const SERVER_FILES = `${fileURLToPath(new URL('data', import.meta.url)).replace(/[^\w/]/g, '?')}/**`;

/** The service worker knows by such names that a file will never change. */
const outputNames = {
  hashCharacters: 'hex',
  entryFileNames: 'assets/[name]-[hash:20].js',
  chunkFileNames: 'assets/[name]-[hash:20].js',
  assetFileNames: 'assets/[name]-[hash:20][extname]',
} as const;

/**
 * Modules that do nothing unless somebody uses what they export. The first script then holds only those that it uses, not
 * all that stand behind the same index.
 */
const PASSIVE_MODULES = /\/src\/(framework|shared|text|global\/(reducers|selectors|helpers)|app\/notifications)\//;

export default defineConfig({
  ...clientOptions,
  // A build runs wherever it is put: below any path, and from disk.
  base: './',
  worker: { ...clientOptions.worker, rolldownOptions: { output: outputNames } },
  plugins: [contentSecurityPolicy(), bundleServiceWorker(), publishVersion(version), publishLicenses(), listAppFiles()],
  server: {
    // Watching thousands of emoji images would use up what Linux allows.
    watch: { ignored: ['**/img-apple-*/**'] },
    // Pages on other ports of this machine may read what is served here, but not the keys and messages of the server.
    fs: {
      deny: ['.env', '.env.*', '*.{crt,pem,key,p12,pfx,cer,der}', '.npmrc', '.yarnrc.yml', '**/.git/**', SERVER_FILES],
    },
  },
  // Bit 4 is `:dir()`: for older browsers it would become a list of languages, and then every text of an Arabic page
  // would count as written from right to left, and none of an English one.
  css: { lightningcss: { exclude: 4 } },
  build: {
    target: 'es2022',
    rolldownOptions: {
      output: { ...outputNames, codeSplitting: { groups: groupChatModules() } },
      // Grouped by hand, modules may be exported by another file than before.
      preserveEntrySignatures: 'allow-extension',
      checks: { bundlerTimings: false },
      treeshake: { moduleSideEffects: [{ test: PASSIVE_MODULES, sideEffects: false }] },
    },
  },
});
