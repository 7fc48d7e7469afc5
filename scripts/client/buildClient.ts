import { fileURLToPath } from 'node:url';
import { build, type InlineConfig } from 'vite';

type BuildOptions = { profile: unknown; outDir: string; logLevel?: InlineConfig['logLevel'] };

const root = fileURLToPath(new URL('../..', import.meta.url));

/** Builds a release of the page and its workers for the servers of a profile. */
export async function buildClient({ profile, outDir, logLevel = 'warn' }: BuildOptions) {
  await build({
    root,
    configFile: `${root}/vite.config.ts`,
    define: { __SERVER_PROFILE__: JSON.stringify(profile), __RELEASE_TIMESTAMP__: String(Date.now()) },
    build: { outDir, emptyOutDir: true },
    logLevel,
  });
}
