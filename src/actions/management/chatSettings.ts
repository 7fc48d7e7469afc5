/*
 * Sends changed settings of a group or channel to the server and keeps the global state in step,
 * in two ways. Title, description, photo and reactions are saved through `saveWithProgress`, with
 * requests built from the chat as it was when the action began. The switches go through
 * `changeAtOnce`, which is handed a state change, a request and a reload of the chat. Settings
 * that lie in the chat entry share `flip`, while those in the full info build their own change.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../global';
import { isChatBasicGroup } from '../../global/helpers';
import { updateChatEntry, updateChatFullInfoEntry } from '../../global/reducers';
import { selectChat, selectChatFullInfo } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { AppChat, AppChatReactions } from '../../shared/types';
import { ensureSupergroup } from '../chats/ensureSupergroup';
import { loadFullChatInfo } from '../chats/fullChat';
import { changeAtOnce, takeAnswer } from '../takeAnswer';
import { saveWithProgress } from './saveWithProgress';

/**
 * `isEnabled` is the wanted state, not an order to invert the current one, so sending the same
 * action twice asks for the same result.
 */
type ChatSwitch = { chatId: string; isEnabled: boolean };

/** Settings of a whole group or channel, for its admins. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Saves the fields that have changed. Without `about`, the description stays unchanged. */
    updateChat: {
      chatId: string;
      title: string;
      about?: string;
      photo?: File;
      tabId?: number;
      onSaved?: () => void;
    };
    /** Sets whether new members can see earlier messages. */
    togglePreHistoryHidden: ChatSwitch & { tabId?: number };
    toggleParticipantsHidden: ChatSwitch;
    /** Sets whether the posts of a channel show their author. */
    toggleSignatures: ChatSwitch;
    /** Sets whether the messages are protected: then they can't be forwarded or saved. */
    toggleIsProtected: { chatId: string; isProtected: boolean };
    /** Sets whether only members of a discussion group can write there. */
    toggleJoinToSend: ChatSwitch;
    /** Sets whether an admin has to approve new members. */
    toggleJoinRequest: ChatSwitch;
    /** Without `enabledReactions`, reactions are disabled in the chat. */
    setChatEnabledReactions: {
      chatId: string;
      enabledReactions?: AppChatReactions;
      tabId?: number;
      onSaved?: () => void;
    };
  }
}

addActionHandler('updateChat', async (global, actions, { chatId, title, about, photo, tabId, onSaved }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;

  // A description that is missing or not loaded counts as empty, so an `about` of '' sends no
  // request then.
  const storedAbout = selectChatFullInfo(global, chatId)?.about ?? '';
  const save = async () => {
    // The requests run side by side. A field that needs no saving yields `true`, so it can't make
    // the save fail: with the same title, a new `about` and no photo, the list is [true, answer,
    // true].
    const answers = await Promise.all([
      title === chat.title || saveTitle(chat, title),
      about === undefined || about === storedAbout || saveAbout(chat, about),
      !photo || callApi('editChatPhoto', { chatId, accessHash: chat.accessHash, photo }),
    ]);
    return answers.every(Boolean);
  };
  await saveWithProgress(tabId, save, onSaved);
  // Title and description are written to the state from the values that were sent, but the new
  // photo has to be fetched. The reload waits for the save and doesn't depend on its result.
  if (photo) actions.loadFullChat({ chatId, tabId, withPhotos: true });
});

/**
 * The change is a function of the state it is handed, so it doesn't bring back the state from
 * before the request.
 */
function saveTitle(chat: AppChat, title: string) {
  return takeAnswer(callApi('updateChatTitle', chat, title), (global) => updateChatEntry(global, chat.id, { title }));
}

function saveAbout(chat: AppChat, about: string) {
  return takeAnswer(callApi('updateChatAbout', chat, about), (global) =>
    updateChatFullInfoEntry(global, chat.id, { about }),
  );
}

// The reactions aren't written to the state from the payload but come with the reloaded full info.
// As `save` awaits this reload, it ends only when the new details have been requested and
// answered.
addActionHandler('setChatEnabledReactions', (global, _actions, { chatId, enabledReactions, tabId, onSaved }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;

  const save = async () => {
    const isDone = await callApi('setChatEnabledReactions', { chat, enabledReactions });
    if (isDone) await loadFullChatInfo(chat);
    return isDone;
  };
  void saveWithProgress(tabId, save, onSaved);
});

addActionHandler('togglePreHistoryHidden', (_global, actions, { chatId, isEnabled, tabId }) => {
  // Converting a basic group gives it another id. `change` and the reload read this variable when
  // they run, so both follow the conversion: after '-6' has become '-1007', they apply to '-1007'.
  let id = chatId;
  const change = (global: GlobalState) => updateChatFullInfoEntry(global, id, { isPreHistoryHidden: isEnabled });

  async function save() {
    const chat = await ensureSupergroup(chatId, tabId);
    if (!chat) return undefined;
    if (chat.id !== id) {
      id = chat.id;
      // The setting has to be written again under the new id, because an earlier change went to
      // the entry of the old group.
      setGlobal(change(getGlobal()));
    }
    return callApi('togglePreHistoryHidden', { chat, isEnabled });
  }
  void changeAtOnce(change, save, () => actions.loadFullChat({ chatId: id, force: true }));
});

addActionHandler('toggleParticipantsHidden', (global, actions, { chatId, isEnabled }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;
  // This setting is part of the full info, so the reload is `loadFullChat` with `force`, not
  // `requestChatUpdate` as in `flip`.
  void changeAtOnce(
    (current) => updateChatFullInfoEntry(current, chatId, { areParticipantsHidden: isEnabled }),
    () => callApi('toggleParticipantsHidden', { chat, isEnabled }),
    () => actions.loadFullChat({ chatId, force: true }),
  );
});

addActionHandler('toggleSignatures', (global, _actions, { chatId, isEnabled }) => {
  const chat = selectChat(global, chatId);
  if (chat) flip(chat, 'isSignaturesShown', isEnabled, () => callApi('toggleSignatures', { chat, isEnabled }));
});

addActionHandler('toggleIsProtected', (global, _actions, { chatId, isProtected }) => {
  const chat = selectChat(global, chatId);
  if (chat) flip(chat, 'isProtected', isProtected, () => callApi('toggleIsProtected', { chat, isProtected }));
});

addActionHandler('toggleJoinToSend', (global, _actions, { chatId, isEnabled }) => {
  const chat = selectChat(global, chatId);
  // Basic groups are left alone here: unlike `togglePreHistoryHidden`, this action doesn't convert
  // them.
  if (!chat || isChatBasicGroup(chat)) return;
  flip(chat, 'isJoinToSend', isEnabled, () => callApi('toggleJoinToSend', chat, isEnabled));
});

addActionHandler('toggleJoinRequest', (global, _actions, { chatId, isEnabled }) => {
  const chat = selectChat(global, chatId);
  if (!chat || isChatBasicGroup(chat)) return;
  flip(chat, 'isJoinRequest', isEnabled, () => callApi('toggleJoinRequest', chat, isEnabled));
});

/**
 * Flags that lie in the chat entry itself. A setting of the full info can't be added here, since
 * `flip` writes with `updateChatEntry`.
 */
type ChatFlag = 'isSignaturesShown' | 'isProtected' | 'isJoinToSend' | 'isJoinRequest';

/**
 * Changes one flag of the chat entry. TypeScript widens an object with such a computed key to any
 * string key, so it is the `ChatFlag` type that keeps wrong names out.
 */
function flip({ id }: AppChat, flag: ChatFlag, isEnabled: boolean, save: () => Promise<boolean | undefined>) {
  void changeAtOnce(
    (global) => updateChatEntry(global, id, { [flag]: isEnabled }),
    save,
    () => getActions().requestChatUpdate({ chatId: id }),
  );
}
