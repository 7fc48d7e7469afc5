import { fileURLToPath } from 'node:url';
import type { Rolldown } from 'vite';

const toId = (path: string) => fileURLToPath(new URL(`../../src/components/${path}`, import.meta.url));

/**
 * Puts all modules of the chat list into one file, and those that an open chat adds into another. On its own, the
 * bundler would split off each part that other features use as well. The chat list alone would have more than a hundred
 * files, each of which takes time to load.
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
        // The animation player of the sign-in loads separately, so its modules are not collected.
        signIn ??= collectImports(graph, 'main/bundles/auth.ts', '../lib/stickerPlayer/RLottie.ts');
        // The screens of the sign-in must not wait for the files of the chats.
        if (signIn.has(id)) return chats.has(id) ? 'common' : undefined;
        if (chats.has(id)) return 'chats';
        return openChat.has(id) ? 'openChat' : undefined;
      },
      includeDependenciesRecursively: false,
    },
  ];
}

function collectImports(graph: Rolldown.ChunkingContext, ...entries: string[]) {
  const ids = new Set(entries.map(toId));
  // New ids are added during the loop, which visits them as well.
  for (const id of ids) for (const imported of graph.getModuleInfo(id)?.importedIds ?? []) ids.add(imported);
  return ids;
}
