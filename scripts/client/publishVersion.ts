import type { Plugin } from 'vite';

/** Tells pages that have been open for long that there is a newer client. */
export function publishVersion(version: string): Plugin {
  return {
    name: 'publish-version',
    apply: 'build',
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 'version.txt', source: `${version}\n` });
    },
  };
}
