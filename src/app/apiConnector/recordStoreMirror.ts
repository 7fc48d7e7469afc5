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

export function applyRecordStoreMirrorUpdate(name: LocalDbChange['name'], prop: string, value: unknown) {
  (recordStoreMirror[name] as Record<string, unknown>)[prop] = value;
}

export function replaceRecordStoreMirror(tables: Partial<LocalDb>) {
  Object.assign(recordStoreMirror, tables);
}

export function clearRecordStoreMirror() {
  replaceRecordStoreMirror(makeEmptyTables());
}
