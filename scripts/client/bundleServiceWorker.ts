import { createHash } from 'node:crypto';
import { fileURLToPath } from 'node:url';
import { build, type Plugin, type Rolldown } from 'vite';

const SCRIPT_NAME = 'serviceWorker.js';
const page = fileURLToPath(new URL('../../index.html', import.meta.url));
const entry = fileURLToPath(new URL('../../src/serviceWorker/serviceWorker.ts', import.meta.url));

/**
 * Builds the service worker as a single file beside the page. A service worker only controls pages below its own
 * address, and some browsers don't let it import other files.
 */
export function bundleServiceWorker(): Plugin {
  async function bundle(release: string) {
    const { output } = (await build({
      configFile: false,
      publicDir: false,
      logLevel: 'error',
      define: { __RELEASE_ID__: JSON.stringify(release) },
      build: { write: false, target: 'es2022', rolldownOptions: { input: entry, output: { format: 'iife' } } },
    })) as Rolldown.RolldownOutput;
    return output[0].code;
  }

  return {
    name: 'service-worker',
    configureServer(server) {
      server.middlewares.use(`/${SCRIPT_NAME}`, async (_request, response, next) => {
        try {
          const code = await bundle('live');
          response.setHeader('Content-Type', 'text/javascript');
          response.end(code);
        } catch (error) {
          next(error);
        }
      });
    },
    async generateBundle(_options, files) {
      const hasPage = Object.values(files).some((file) => file.type === 'chunk' && file.facadeModuleId === page);
      if (!hasPage) return;

      // Browsers only install a service worker whose text has changed. The release id changes it whenever the files of
      // the client have changed, so that the new worker stores these.
      const release = createHash('sha256').update(Object.keys(files).sort().join()).digest('hex');
      this.emitFile({ type: 'asset', fileName: SCRIPT_NAME, source: await bundle(release) });
    },
  };
}
