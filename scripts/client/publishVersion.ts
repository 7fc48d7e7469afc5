import type { Plugin } from 'vite';

/** Publishes the version in a file, from which open pages learn that there is a newer client. */
export function publishVersion(version: string): Plugin {
  return {
    name: 'publish-version',
    apply: 'build',
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 'version.txt', source: `${version}\n` });
    },
  };
}
