import { join } from 'node:path';
import { root } from './packages.mjs';

/** Loads a TypeScript module of the project into this process, which Node 20 can't do by itself. */
export async function importTypeScript(path) {
  const { runnerImport } = await import('vite');
  const { module } = await runnerImport(join(root, path), {
    root,
    configFile: join(root, 'vite.config.ts'),
    logLevel: 'error',
  });
  return module;
}
