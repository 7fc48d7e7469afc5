import { fileURLToPath } from 'node:url';
import type { Plugin, Rolldown } from 'vite';

const rooms = fileURLToPath(new URL('../../src/components/main/bundles/rooms.ts', import.meta.url));

/** Tells the page which files its rooms consist of, so that it can fetch them for later without running them. */
export function listRoomFiles(): Plugin {
  return {
    name: 'list-room-files',
    apply: 'build',
    generateBundle(_options, files) {
      const entries = new Set(this.getModuleInfo(rooms)?.dynamicallyImportedIds);
      if (!entries.size) return;

      const chunks = Object.values(files).filter((file) => file.type === 'chunk');
      const pageFiles = collectFiles(
        files,
        chunks.filter(({ isEntry }) => isEntry),
      );
      const roomFiles = collectFiles(
        files,
        // A room that loads together with what it needs is one of several modules in its file.
        chunks.filter(({ facadeModuleId, moduleIds }) =>
          [facadeModuleId, ...moduleIds].some((id) => id && entries.has(id)),
        ),
      );
      const source = JSON.stringify([...roomFiles].filter((name) => !pageFiles.has(name)));
      this.emitFile({ type: 'asset', fileName: 'rooms.json', source });
    },
  };
}

/** The scripts with all that they bring along. */
function collectFiles(files: Rolldown.OutputBundle, chunks: Rolldown.OutputChunk[]) {
  const names = new Set(chunks.map(({ fileName }) => fileName));
  // The set grows while it is read.
  for (const name of names) {
    const file = files[name];
    if (file?.type !== 'chunk') continue;
    const { importedCss = [], importedAssets = [] } = file.viteMetadata ?? {};
    for (const each of [...file.imports, ...importedCss, ...importedAssets]) names.add(each);
  }
  return names;
}
