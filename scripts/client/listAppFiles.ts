import type { Plugin } from 'vite';

/** Tells the page which files it consists of, so that it can fetch for later what it has not needed yet. */
export function listAppFiles(): Plugin {
  return {
    name: 'list-app-files',
    apply: 'build',
    generateBundle: {
      // The files of workers come last.
      order: 'post',
      handler(_options, files) {
        const names = Object.keys(files).filter((name) => name.startsWith('assets/'));
        this.emitFile({ type: 'asset', fileName: 'files.json', source: JSON.stringify(names) });
      },
    },
  };
}
