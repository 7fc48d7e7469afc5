/*
 * Keeps the toasts and the dialogs of a tab as two lists in its state, with the newest entry last.
 * Showing an entry first removes those with the same message through `withoutMessage`, then
 * appends the new one. Toasts are dismissed by `localId`, dialogs from the end of the list. The
 * notice about allowed message types is built here as well and shown as an ordinary toast.
 */
import { getReadableErrorText } from '../../app/errors/apiErrorTexts';
import { translate } from '../../app/localization';
import { addActionHandler } from '../../global';
import { getAllowedAttachmentOptions } from '../../global/helpers';
import { writeTabState } from '../../global/reducers';
import { selectChat, selectTabRecord } from '../../global/selectors';
import type { AppDialog, AppNotification } from '../../global/types';
import { makeUniqueId } from '../../shared/uniqueId';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** A new toast replaces one with the same message. */
    showNotification: Omit<AppNotification, 'localId'> & { localId?: string; tabId?: number };
    dismissNotification: { localId: string; tabId?: number };
    showDialog: { data: AppDialog; tabId?: number };
    /** Closes the topmost dialog. */
    dismissDialog: { tabId?: number } | undefined;
    /** Tells the user which types of messages are allowed in the chat. */
    showAllowedMessageTypesNotification: { chatId: string; tabId?: number };
  }
}

type AttachmentOption = keyof ReturnType<typeof getAllowedAttachmentOptions>;

/**
 * The order of the keys is the order in the finished sentence.
 */
const CONTENT_TYPE_LANG_KEYS: Partial<Record<AttachmentOption, string>> = {
  canSendPlainText: 'Chat.SendAllowedContentTypeText',
  canSendPhotos: 'Chat.SendAllowedContentTypePhoto',
  canSendVideos: 'Chat.SendAllowedContentTypeVideo',
  canSendVoices: 'Chat.SendAllowedContentTypeVoiceMessage',
  canSendRoundVideos: 'Chat.SendAllowedContentTypeVideoMessage',
  canSendDocuments: 'Chat.SendAllowedContentTypeFile',
  canSendAudios: 'Chat.SendAllowedContentTypeMusic',
  canSendStickers: 'Chat.SendAllowedContentTypeSticker',
};

addActionHandler('showNotification', (global, _actions, { tabId, ...notification }) => {
  const shown = selectTabRecord(global, tabId)?.notifications ?? [];
  // The spread comes last, so a `localId` from the caller replaces the generated one. Callers that
  // want to dismiss the toast themselves depend on this.
  const notifications = [...withoutMessage(shown, notification.message), { localId: makeUniqueId(), ...notification }];
  return writeTabState(global, { notifications }, tabId);
});

addActionHandler('dismissNotification', (global, _actions, { localId, tabId }) => {
  const shown = selectTabRecord(global, tabId)?.notifications ?? [];
  // An id that is no longer in the list removes nothing, so a late timer of a replaced toast
  // doesn't hit its successor, which has another id unless the caller reuses one.
  return writeTabState(global, { notifications: shown.filter((entry) => entry.localId !== localId) }, tabId);
});

addActionHandler('showDialog', (global, _actions, { data, tabId }) => {
  // Only errors marked with `hasErrorKey` are looked up. If there is no readable text, a general
  // message takes the place of the raw code.
  const isUnexplained = 'message' in data && data.hasErrorKey && !getReadableErrorText(data);
  const dialog = isUnexplained
    ? { message: translate("Sorry, that isn't possible now. Please try again later.") }
    : data;
  const open = selectTabRecord(global, tabId)?.dialogs ?? [];
  // Compares the final text, not the original code, so two different unexplained errors leave a
  // single dialog. Dialogs without a message remove nothing.
  const others = withoutMessage(open, 'message' in dialog ? dialog.message : undefined);
  return writeTabState(global, { dialogs: [...others, dialog] }, tabId);
});

addActionHandler('dismissDialog', (global, _actions, payload) => {
  const { tabId } = payload ?? {};
  const open = selectTabRecord(global, tabId)?.dialogs ?? [];
  // For an empty list, this gives an empty list again.
  return writeTabState(global, { dialogs: open.slice(0, -1) }, tabId);
});

addActionHandler('showAllowedMessageTypesNotification', (global, actions, { chatId, tabId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;

  const options = getAllowedAttachmentOptions(chat);
  const contentTypes = Object.entries(CONTENT_TYPE_LANG_KEYS)
    .filter(([option]) => options[option as AttachmentOption])
    .map(([, langKey]) => translate(langKey));
  // Replaces only the last comma, the one with no other comma after it. With ' and' as the
  // delimiter, 'text, photos, voices' becomes 'text, photos and voices'; a single type has no
  // comma and stays as it is. The function keeps a `$` in the translation from being read as a
  // replacement pattern.
  const list = contentTypes.join(', ').replace(/,(?=[^,]*$)/, () => translate('AutoDownloadSettings.LastDelimeter'));
  actions.showNotification({
    message: list ? translate('Chat.SendAllowedContentText', list) : translate('Chat.SendNotAllowedText'),
    tabId,
  });
});

/**
 * Entries without a `message` are always kept, and without a message to compare the list is
 * returned unchanged.
 */
function withoutMessage<Entry extends object>(entries: readonly Entry[], message?: string) {
  return message === undefined
    ? entries
    : entries.filter((entry) => !('message' in entry) || entry.message !== message);
}
