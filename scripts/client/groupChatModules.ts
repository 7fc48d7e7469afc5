import { fileURLToPath } from 'node:url';
import type { Rolldown } from 'vite';

const toId = (path: string) => fileURLToPath(new URL(`../../src/components/${path}`, import.meta.url));

/**
 * Makes one file of what the list of chats needs, and one of what an open chat adds to it. By itself the bundler makes a
 * file of whatever some room uses too: more than a hundred for the list alone, and each takes time of its own.
 */
export function groupChatModules(): Rolldown.CodeSplittingGroup[] {
  let chats: Set<string> | undefined;
  let openChat: Set<string> | undefined;
  let signIn: Set<string> | undefined;

  return [
    { name: 'index', tags: ['$initial'], priority: 1 },
    {
      name(id, graph) {
        chats ??= collectImports(toId('main/bundles/main.ts'), graph);
        openChat ??= collectImports(toId('middle/room.ts'), graph);
        signIn ??= collectImports(toId('main/bundles/auth.ts'), graph);
        if (chats.has(id)) return signIn.has(id) ? 'common' : 'chats';
        return openChat.has(id) ? 'openChat' : undefined;
      },
      includeDependenciesRecursively: false,
    },
  ];
}

function collectImports(entry: string, graph: Rolldown.ChunkingContext) {
  const ids = new Set([entry]);
  // The set grows while it is read.
  for (const id of ids) for (const imported of graph.getModuleInfo(id)?.importedIds ?? []) ids.add(imported);
  return ids;
}
