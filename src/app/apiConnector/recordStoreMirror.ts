import type { LocalDb, LocalDbChange } from '../../api/worker/localDb';

/**
 * A copy of the worker's record store, kept by each tab that has no worker at work. With it the tab can go on where the
 * master stopped.
 */
export const recordStoreMirror: LocalDb = makeEmptyTables();

function makeEmptyTables(): LocalDb {
  return {
    localMessages: {},
    chats: {},
    users: {},
    messages: {},
    documents: {},
    stickerSets: {},
    photos: {},
    webDocuments: {},
    stories: {},
    commonBoxState: {},
    channelPtsById: {},
  };
}

/**
 * Up to where the worker has the server's updates. It is ahead of what its page has shown and told the other tabs, and a tab
 * that crashes takes that with it. The next master asks for those seconds again: to hear a thing twice does no harm.
 */
const PLACE_TABLES: ReadonlySet<LocalDbChange['name']> = new Set(['commonBoxState', 'channelPtsById']);
const PLACES_LAG_MS = 3000;

const laterChanges = new Set<ReturnType<typeof setTimeout>>();

let isComplete = false;

/** False until the master has sent all of its store. A tab that takes the lead before has to load everything anew. */
export const hasRecordStoreMirror = () => isComplete;

export function applyRecordStoreMirrorUpdate(name: LocalDbChange['name'], prop: string, value: unknown) {
  if (!isComplete) return;
  const apply = () => {
    (recordStoreMirror[name] as Record<string, unknown>)[prop] = value;
  };
  if (!PLACE_TABLES.has(name)) {
    apply();
    return;
  }
  const timer = setTimeout(() => {
    laterChanges.delete(timer);
    apply();
  }, PLACES_LAG_MS);
  laterChanges.add(timer);
}

export function replaceRecordStoreMirror(tables: Partial<LocalDb>) {
  for (const timer of laterChanges) clearTimeout(timer);
  laterChanges.clear();
  Object.assign(recordStoreMirror, tables);
  isComplete = true;
}

export function clearRecordStoreMirror() {
  replaceRecordStoreMirror(makeEmptyTables());
  isComplete = false;
}
