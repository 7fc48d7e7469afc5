import { promisify } from 'node:util';
import { brotliCompress } from 'node:zlib';
import type { Plugin } from 'vite';

/** Pictures, fonts and sounds are compressed already. */
const COMPRESSIBLE = /\.(css|html|js|json|svg|wasm)$/;

const compress = promisify(brotliCompress);

/**
 * Adds a version in Brotli beside each file that gets smaller by it. Web servers can deliver these as they are, and so
 * needn't compress a file at each request, or only as well as that would allow.
 */
export function compressFiles(): Plugin {
  return {
    name: 'compress-files',
    apply: 'build',
    generateBundle: {
      // This has to run last, when the content of all files is final.
      order: 'post',
      async handler(_options, files) {
        const all = Object.values(files).filter(({ fileName }) => COMPRESSIBLE.test(fileName));
        await Promise.all(
          all.map(async (file) => {
            const content = Buffer.from(file.type === 'chunk' ? file.code : file.source);
            const source = await compress(content);
            if (source.length >= content.length) return;
            this.emitFile({ type: 'asset', fileName: `${file.fileName}.br`, source });
          }),
        );
      },
    },
  };
}
