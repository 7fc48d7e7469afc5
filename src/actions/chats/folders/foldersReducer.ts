/*
 * Holds the rules of the folder editor as a pure function from state and action to the next state.
 * Picker choices are first kept apart in `includeFilters` or `excludeFilters` and reach `folder`
 * only with `saveFilters`, so a picker can be left without effect. `storedFolder` is the base that
 * a later save compares `folder` with, and `editId` tells one editing session from the next.
 * Changes to the folder set `isTouched` and clear the error.
 */
import type { EditedFolder, FoldersAction, FoldersState, IncludeFilters } from '../../../global/types';
import { dedupe, dropKeys, selectKeys } from '../../../shared/collections';
import type { AppChatFolder } from '../../../shared/types';

/**
 * What each picker controls. These lists are used both to fill a picker and to clear its old
 * values when it is saved, so a field missing here would survive being deselected.
 */
const INCLUDE_FIELDS = ['includedChatIds', 'bots', 'channels', 'groups', 'contacts', 'nonContacts'] as const;
const EXCLUDE_FIELDS = ['excludedChatIds', 'excludeArchived', 'excludeMuted', 'excludeRead'] as const;

// Default titles for folders that consist of a single type of chats.
const TITLES_BY_TYPE = [
  ['bots', 'Bots'],
  ['groups', 'Groups'],
  ['channels', 'Channels'],
  ['contacts', 'Contacts'],
  ['nonContacts', 'Non-Contacts'],
] as const;

/**
 * Has no `folderId`, `storedFolder`, error or flags, so spreading it over a new session also
 * clears those of the last one.
 */
const NEW_FOLDER: FoldersState = {
  editId: 0,
  mode: 'create',
  chatFilter: '',
  folder: { title: '', includedChatIds: [], excludedChatIds: [] },
};

/** Computes the next state of the folder editor. */
export function foldersReducer(state = NEW_FOLDER, action: FoldersAction): FoldersState {
  const { folder } = state;

  switch (action.type) {
    case 'reset':
      // The counter goes on from the previous state, for example from 4 to 5. If it started at 0
      // again, a late answer could match a newer session.
      return { ...NEW_FOLDER, editId: state.editId + 1 };
    case 'editFolder': {
      // The same object serves as base and content, so a folder that is saved unchanged has no
      // differences.
      const stored = toEditedFolder(action.payload);
      return {
        ...NEW_FOLDER,
        editId: state.editId + 1,
        mode: 'edit',
        folderId: action.payload.id,
        storedFolder: stored,
        folder: stored,
      };
    }
    case 'noteStored':
      // `folder` isn't part of the payload and stays as it is, including changes made during the
      // save. `editId` stays too, since the session goes on.
      return { ...state, mode: 'edit', ...action.payload };
    case 'setTitle':
      return { ...state, folder: { ...folder, title: action.payload }, isTouched: true, error: undefined };

    case 'editIncludeFilters':
      return openPicker(state, { includeFilters: selectKeys(folder, [...INCLUDE_FIELDS]) });
    case 'editExcludeFilters':
      return openPicker(state, { excludeFilters: selectKeys(folder, [...EXCLUDE_FIELDS]) });
    case 'setIncludeFilters':
      // The payload replaces the whole selection, so it must contain everything that is still
      // chosen. The search text is cleared after each choice.
      return { ...state, includeFilters: action.payload, chatFilter: '' };
    case 'setExcludeFilters':
      return { ...state, excludeFilters: action.payload, chatFilter: '' };
    case 'setChatFilter':
      return { ...state, chatFilter: action.payload };
    case 'saveFilters':
      return savePicked(state);

    case 'setIsTouched':
      return { ...state, isTouched: action.payload };
    case 'setIsLoading':
      return { ...state, isLoading: action.payload };
    case 'setError':
      // An error ends a running save. With an undefined payload, this is also how a finished save
      // ends its loading state.
      return { ...state, error: action.payload, isLoading: false };
  }
}

/**
 * Leaves out the id and the description, which aren't edited. Pinned chats come first: pinned [A]
 * and included [B] give [A, B].
 */
export function toEditedFolder({ id: _id, description: _description, ...fields }: AppChatFolder): EditedFolder {
  // The server may list pinned chats only in `pinnedChatIds`, but they belong to the folder as well.
  return { ...fields, includedChatIds: dedupe([...(fields.pinnedChatIds ?? []), ...fields.includedChatIds]) };
}

/** Also removes the selection of a picker that was closed without saving. */
function openPicker(state: FoldersState, filters: Pick<FoldersState, 'includeFilters' | 'excludeFilters'>) {
  // The order matters: both selections are cleared first, then `filters` puts back the one to
  // open. With empty `filters`, this closes both pickers.
  return { ...state, includeFilters: undefined, excludeFilters: undefined, ...filters, chatFilter: '' };
}

/** Chats that are added to one list are removed from the other: they can't be both included and excluded. */
function savePicked(state: FoldersState): FoldersState {
  const { folder, includeFilters, excludeFilters } = state;
  const closed = { ...openPicker(state, {}), isTouched: true, error: undefined };

  if (includeFilters) {
    const { includedChatIds = [], ...types } = includeFilters;
    return {
      ...closed,
      folder: {
        ...dropKeys(folder, [...INCLUDE_FIELDS]),
        ...types,
        title: folder.title || suggestTitle(includeFilters),
        includedChatIds,
        excludedChatIds: folder.excludedChatIds.filter((id) => !includedChatIds.includes(id)),
      },
    };
  }
  if (excludeFilters) {
    const { excludedChatIds = [], ...types } = excludeFilters;
    return {
      ...closed,
      folder: {
        ...dropKeys(folder, [...EXCLUDE_FIELDS]),
        ...types,
        includedChatIds: folder.includedChatIds.filter((id) => !excludedChatIds.includes(id)),
        excludedChatIds,
      },
    };
  }
  return state;
}

/**
 * Returns an empty string unless exactly one type and no single chat is chosen. `groups` alone
 * gives 'Groups'; `groups` with `bots` gives no title.
 */
function suggestTitle(filters: IncludeFilters) {
  const titles = TITLES_BY_TYPE.filter(([type]) => filters[type]);
  return titles.length === 1 && !filters.includedChatIds?.length ? titles[0][1] : '';
}
