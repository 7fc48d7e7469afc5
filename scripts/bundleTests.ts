import { readFileSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build, type Plugin, type UserConfig } from 'vite';

const root = fileURLToPath(new URL('..', import.meta.url));
const folder = `.cache/browserTests/${process.pid}`;
const toName = (path: string) => path.replace(/\.tsx?$/, '').replaceAll(/[\\/]/g, '-');

/**
 * Each test file has a page of its own, which loads some thousand modules one by one: that takes longer than the tests. Put
 * into one script they come at once, and still run only when something imports them.
 */
export function bundleTests(paths: string[], options: UserConfig): Plugin {
  let bundle: Promise<unknown> | undefined;
  return {
    name: 'parlevox:bundle-tests',
    enforce: 'pre',
    async load(id) {
      const path = relative(root, id.split('?')[0]);
      if (!paths.includes(path)) return undefined;
      bundle ??= buildBundle(paths, options);
      await bundle;
      return `import '/${folder}/${toName(path)}.js';`;
    },
    configureServer({ middlewares, httpServer }) {
      // The client's modules are ready; those of the tests still have to find Vitest.
      middlewares.use((request, response, next) => {
        const { pathname } = new URL(request.url!, 'http://localhost');
        if (!pathname.startsWith(`/${folder}/client/`) || !pathname.endsWith('.js')) return next();
        response.setHeader('Content-Type', 'text/javascript');
        response.setHeader('Cache-Control', 'max-age=3600');
        response.end(readFileSync(join(root, pathname)));
      });
      httpServer?.on('close', () => void rm(join(root, folder), { recursive: true, force: true }));
    },
  };
}

function buildBundle(paths: string[], options: UserConfig) {
  return build({
    ...options,
    configFile: false,
    logLevel: 'error',
    base: `/${folder}/`,
    publicDir: false,
    plugins: [injectStyles],
    worker: {
      ...options.worker,
      rolldownOptions: {
        output: { entryFileNames: 'client/[name]-[hash].js', chunkFileNames: 'client/[name]-[hash].js' },
      },
    },
    build: {
      outDir: join(root, folder),
      assetsDir: 'client',
      target: 'esnext',
      minify: false,
      sourcemap: true,
      modulePreload: false,
      reportCompressedSize: false,
      rolldownOptions: {
        input: Object.fromEntries(paths.map((path) => [toName(path), join(root, path)])),
        external: /^vitest/,
        output: {
          strictExecutionOrder: true,
          entryFileNames: '[name].js',
          chunkFileNames: ({ name }) => (name === 'helpers' ? '[name].js' : 'client/[name]-[hash].js'),
          codeSplitting: {
            groups: [
              { name: 'helpers', test: /\/(test|localServer)\// },
              { name: 'client', test: /\/(src|node_modules)\/(?!.*\.browser\.test\.)/ },
            ],
          },
        },
      },
    },
  });
}

/** As the dev server does it: styles come with the module that imports them, in the same order. */
const injectStyles: Plugin = {
  name: 'parlevox:inject-styles',
  enforce: 'pre',
  async resolveId(source, importer) {
    if (!source.endsWith('.scss')) return undefined;
    const resolved = await this.resolve(source, importer, { skipSelf: true });
    return resolved && `\0style:${resolved.id}.js`;
  },
  load(id) {
    if (!id.startsWith('\0style:')) return undefined;
    const path = id.slice('\0style:'.length, -'.js'.length);
    return `import css from ${JSON.stringify(`${path}?inline`)};
      document.head.append(Object.assign(document.createElement('style'), { textContent: css }));`;
  },
};
