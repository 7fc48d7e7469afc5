import type { LocalDb, LocalDbChange } from '../../api/worker/localDb';

/**
 * A copy of the record store of the master's worker in each of the other tabs. If such a tab becomes
 * the master, its worker starts with these records.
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
 * These tables contain the positions in the server's updates. The worker is ahead of what its page has
 * sent to the other tabs, and if that page crashes, the difference is lost. So the mirror stores positions
 * with a delay, and the next master requests the last seconds again. Updates that arrive twice do no harm.
 */
const PLACE_TABLES: ReadonlySet<LocalDbChange['name']> = new Set(['commonBoxState', 'channelPtsById']);
const PLACES_LAG_MS = 3000;

const laterChanges = new Set<ReturnType<typeof setTimeout>>();

let isComplete = false;

/**
 * False until the master has sent its whole store with the positions. A tab that becomes the
 * master before that has to load everything again, as it can't request the updates since then.
 */
export const hasRecordStoreMirror = () => isComplete && Boolean(recordStoreMirror.commonBoxState.date);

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
