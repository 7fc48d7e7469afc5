/*
 * Keeps the chat folders of each account: it lists them, suggests two ready-made ones, and
 * creates, changes, deletes and reorders them. The state is `account.folders`, an ordered list in
 * which `null` stands for the list of all chats and may be missing. A change is made in that list
 * first, then reported through `accounts.changed`, then sent to the user as an update. Deleting a
 * folder also clears its share links through `forgetChatlists`.
 */
import { isServerText } from '../../languages/serverTexts';
import { Api } from '../../schema';
import type { FolderRow } from '../../world/types';
import { badRequest } from '../failure';
import { limitOf } from '../limits';
import type { Call, On } from '../registry';
import { forgetChatlists } from './sharedFolders';

/** The folders in which users arrange their chats. */
export function addChatFolderMethods(on: On): void {
  on(Api.messages.GetDialogFilters, (_request, call) => {
    const { folders } = call.world.account(call.userId);
    // A stored list [A, B] is answered as default, A, B, while [A, null, B] becomes A, default, B.
    return withAllChats(folders).map((folder) => folder ?? new Api.DialogFilterDefault());
  });

  on(Api.messages.GetSuggestedDialogFilters, (_request, call) => {
    const { folders } = call.world.account(call.userId);
    const nobody = { pinnedPeers: [], includePeers: [], excludePeers: [] };
    // A suggestion is dropped once a folder's title passes `isServerText` for its name. The ids
    // 101 and 102 play no part in this.
    const hasAdded = (name: 'unread' | 'personal') =>
      folders.some((folder) => folder && 'title' in folder && isServerText(name, folder.title));
    return [
      !hasAdded('unread') &&
        new Api.DialogFilterSuggested({
          filter: new Api.DialogFilter({
            id: 101,
            title: call.write('unread'),
            contacts: true,
            nonContacts: true,
            groups: true,
            broadcasts: true,
            bots: true,
            excludeRead: true,
            ...nobody,
          }),
          description: call.write('unreadAbout'),
        }),
      !hasAdded('personal') &&
        new Api.DialogFilterSuggested({
          filter: new Api.DialogFilter({
            id: 102,
            title: call.write('personal'),
            contacts: true,
            nonContacts: true,
            ...nobody,
          }),
          description: call.write('personalAbout'),
        }),
    ].filter((suggestion) => suggestion !== false);
  });

  on(Api.messages.UpdateDialogFilter, ({ id, filter }, call) => {
    const account = call.world.account(call.userId);
    // The `null` entry has no id and can't match, so an index of 0 or more is a real folder.
    const index = account.folders.findIndex((folder) => folder?.id === id);
    if (!filter || filter instanceof Api.DialogFilterDefault) {
      if (index >= 0) account.folders.splice(index, 1);
      forgetChatlists(call, id);
    } else if (index >= 0) {
      // Replacing in place keeps the folder's position. The number of folders doesn't grow, so the
      // limit isn't checked.
      account.folders[index] = checkedFolder(call, filter);
    } else {
      // The `null` entry doesn't count. A free account with 9 folders and `null` may add a tenth,
      // and the next one fails.
      if (account.folders.filter(Boolean).length >= limitOf(call.user, 'folders')) throw badRequest('FILTERS_TOO_MUCH');
      account.folders.push(checkedFolder(call, filter));
    }
    call.world.accounts.changed(call.userId);
    call.news.tell(call.userId, new Api.UpdateDialogFilter({ id, filter }));
    return true;
  });

  on(Api.messages.UpdateDialogFiltersOrder, ({ order }, call) => {
    const account = call.world.account(call.userId);
    // An order names the list of all chats by 0. With [3, 0, 2], folder 3 gets place 0, `null`
    // place 1 and folder 2 place 2. `withAllChats` runs first so that there is a `null` to place.
    const place = (folder: FolderRow) => order.indexOf(folder?.id ?? 0);
    account.folders = withAllChats(account.folders).toSorted((a, b) => place(a) - place(b));
    call.world.accounts.changed(call.userId);
    call.news.tell(call.userId, new Api.UpdateDialogFilterOrder({ order }));
    return true;
  });
}

function checkedFolder(call: Call, filter: Exclude<Api.TypeDialogFilter, Api.DialogFilterDefault>) {
  if (!filter.title.trim()) throw badRequest('FILTER_TITLE_EMPTY');
  const limit = limitOf(call.user, 'folderChats');
  const excluded = filter instanceof Api.DialogFilter ? filter.excludePeers : [];
  if (filter.includePeers.length > limit || excluded.length > limit) throw badRequest('FILTER_INCLUDE_TOO_MUCH');
  const hasType =
    filter instanceof Api.DialogFilter &&
    (filter.contacts || filter.nonContacts || filter.groups || filter.broadcasts || filter.bots);
  // A folder must be able to hold something: a chat type, an included chat or a pinned one.
  // `excludeRead` and excluded chats only narrow it, so they don't count. A shared folder has no
  // types and needs a listed chat.
  if (!hasType && !filter.includePeers.length && !filter.pinnedPeers.length) throw badRequest('FILTER_INCLUDE_EMPTY');
  return filter;
}

/** Puts the list of all chats first, unless the user has given it another place. */
function withAllChats(folders: FolderRow[]): FolderRow[] {
  return folders.includes(null) ? folders : [null, ...folders];
}
