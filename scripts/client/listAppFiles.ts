import type { Plugin, Rolldown } from 'vite';

/**
 * Lists all files of the client, so that the page can load those in advance that it hasn't needed yet.
 * The largest come last, because one that has begun can delay what the user opens.
 */
export function listAppFiles(): Plugin {
  return {
    name: 'list-app-files',
    apply: 'build',
    generateBundle: {
      // This has to run last, after the files of workers were added.
      order: 'post',
      handler(_options, files) {
        const names = Object.keys(files)
          .filter((name) => name.startsWith('assets/'))
          .sort((one, other) => sizeOf(files[one]) - sizeOf(files[other]));
        this.emitFile({ type: 'asset', fileName: 'files.json', source: JSON.stringify(names) });
      },
    },
  };
}

function sizeOf(file: Rolldown.OutputAsset | Rolldown.OutputChunk) {
  return (file.type === 'chunk' ? file.code : file.source).length;
}
