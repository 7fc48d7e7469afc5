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
        chats ??= collectImports(graph, 'main/bundles/main.ts');
        openChat ??= collectImports(graph, 'middle/room.ts');
        // Its animations load by themselves.
        signIn ??= collectImports(graph, 'main/bundles/auth.ts', '../lib/stickerPlayer/RLottie.ts');
        if (chats.has(id)) return signIn.has(id) ? 'common' : 'chats';
        return openChat.has(id) ? 'openChat' : undefined;
      },
      includeDependenciesRecursively: false,
    },
  ];
}

function collectImports(graph: Rolldown.ChunkingContext, ...entries: string[]) {
  const ids = new Set(entries.map(toId));
  // The set grows while it is read.
  for (const id of ids) for (const imported of graph.getModuleInfo(id)?.importedIds ?? []) ids.add(imported);
  return ids;
}
