/*
 * Loads the bots for the attachment menu into the global and reacts to two updates about them.
 * Every load ends by planning the next one with the hash it received, so a single call starts a
 * chain that keeps going. An update about the menu starts a load with the stored hash.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler } from '../../global';
import { scheduleActionCall } from '../../global/actionCalls';
import { addUsers } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import { indexByKey } from '../../shared/collections';
import { ATTACH_BOTS_RELOAD_DELAY } from '../../shared/constants';
import { addUpdateHandler } from '../addUpdateHandler';
import { takeAnswer } from '../takeAnswer';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /**
     * Loads the bots that can be in the attachment and side menus.
     * The hash tells the server which version of the list is known.
     */
    loadAttachBots: { hash?: string } | undefined;
  }
}

addActionHandler('loadAttachBots', async (_global, _actions, payload) => {
  const answer = await takeAnswer(
    callApi('loadAttachBots', { hash: payload?.hash }),
    (global, { hash, bots, users }) => ({
      ...addUsers(global, indexByKey(users, 'id')),
      attachMenu: { hash, bots },
    }),
  );
  // Planned without an answer too, so the chain doesn't break. The next request then carries no
  // hash.
  scheduleActionCall({ action: 'loadAttachBots', payload: { hash: answer?.hash } }, ATTACH_BOTS_RELOAD_DELAY);
});

addUpdateHandler((global, actions, update) => {
  switch (update['@type']) {
    case 'updateAttachMenuBots':
      actions.loadAttachBots({ hash: global.attachMenu.hash });
      break;
    case 'updateWebViewResultSent':
      for (const { id: tabId } of Object.values(global.byTabId)) {
        const { webApp } = selectTabRecord(global, tabId)!;
        // The query id ties the update to one page, so web apps opened for other queries stay
        // open.
        if (webApp?.queryId !== update.queryId) continue;
        actions.resetDraftReplyInfo({ chatId: webApp.peerId, threadId: webApp.threadId, tabId });
        actions.closeWebApp({ tabId });
      }
      break;
  }
  // The actions called above make the changes themselves, so there is no new global to hand back.
  return undefined;
});
