/*
 * Loads the sponsored message of a chat into the global state, and tells the API when it is viewed
 * or clicked. Both reports take the message from the state, so they do nothing until loading has
 * stored one.
 */
import { callApi } from '../../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import { addFoundPeers, updateSponsoredMessage } from '../../../global/reducers';
import { selectChat, selectSponsoredMessage } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';

type InChannel = { chatId: string };

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    loadSponsoredMessages: InChannel;
    viewSponsoredMessage: InChannel;
    clickSponsoredMessage: InChannel;
  }
}

addActionHandler('loadSponsoredMessages', async (global, _actions, { chatId }) => {
  const chat = selectChat(global, chatId);
  const answer = chat && (await callApi('fetchSponsoredMessages', { chat }));
  if (!answer) return;

  // The state is read again, because it may have changed during the request. Peers and message
  // then go in with a single update.
  const newGlobal = addFoundPeers(getGlobal(), answer);
  // Only the first message of the answer is kept. If the list is empty, undefined is passed on.
  setGlobal(updateSponsoredMessage(newGlobal, chatId, answer.messages[0]));
});

addActionHandler('viewSponsoredMessage', (global, _actions, { chatId }) => {
  report(global, 'viewSponsoredMessage', chatId);
});

addActionHandler('clickSponsoredMessage', (global, _actions, { chatId }) => {
  report(global, 'clickSponsoredMessage', chatId);
});

function report(global: GlobalState, method: 'viewSponsoredMessage' | 'clickSponsoredMessage', chatId: string) {
  const chat = selectChat(global, chatId);
  const message = selectSponsoredMessage(global, chatId);
  if (chat && message) void callApi(method, { chat, random: message.randomId });
}
