import type { Plugin } from 'vite';

/** Lists all files of the client, so that the page can load those in advance that it hasn't needed yet. */
export function listAppFiles(): Plugin {
  return {
    name: 'list-app-files',
    apply: 'build',
    generateBundle: {
      // This has to run last, after the files of workers were added.
      order: 'post',
      handler(_options, files) {
        const names = Object.keys(files).filter((name) => name.startsWith('assets/'));
        this.emitFile({ type: 'asset', fileName: 'files.json', source: JSON.stringify(names) });
      },
    },
  };
}
