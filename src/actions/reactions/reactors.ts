import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { getReactionKey } from '../../global/helpers';
import { addFoundPeers, updateChatMessage } from '../../global/reducers';
import { selectChat, selectChatMessage } from '../../global/selectors';

/** Reactions of other people to a message. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Loads the first page of people who have reacted, or the next one. */
    loadReactors: { chatId: string; messageId: number };
    loadMessageReactions: { chatId: string; ids: number[] };
  }
}

addActionHandler('loadReactors', async (global, _actions, { chatId, messageId }) => {
  const chat = selectChat(global, chatId);
  const message = selectChatMessage(global, chatId, messageId);
  if (!chat || !message) return;

  const offset = message.reactors?.nextOffset;
  const answer = await callApi('fetchMessageReactionsList', { chat, messageId, offset });
  if (!answer) return;

  const { reactions, nextOffset, count } = answer;
  const newGlobal = addFoundPeers(getGlobal(), answer);
  const known = offset ? (selectChatMessage(newGlobal, chatId, messageId)?.reactors?.reactions ?? []) : [];
  // A new reaction between two requests moves others to the next page, so entries can arrive twice.
  const byKey = new Map(
    [...known, ...reactions].map((entry) => [`${entry.peerId} ${getReactionKey(entry.reaction)}`, entry]),
  );
  const reactors = { reactions: Array.from(byKey.values()), nextOffset, count };
  setGlobal(updateChatMessage(newGlobal, chatId, messageId, { reactors }));
});

addActionHandler('loadMessageReactions', (global, _actions, { chatId, ids }) => {
  const chat = selectChat(global, chatId);
  if (chat && global.connectionState === 'connectionStateReady') void callApi('fetchMessageReactions', { chat, ids });
});
