/*
 * Saves the draft of a chat or of one of its topics, and tells the page when the server's draft
 * should replace its own. `saveDraft` builds the request once and hands `followDraftSaving` three
 * callbacks: to save, to reload and to remove. The first two read the server's draft through
 * `fetchDraft`, and the third calls `saveDraft` again without the text.
 */
import { serverNowSeconds } from '../../../../shared/serverTime';
import type { AppDraft } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { type PeerReference, toInputChannel, toInputDialogPeer, toInputPeer } from '../../builders/input/inputPeers';
import { toInputReplyTo, toProtocolEntity } from '../../builders/input/inputText';
import { toAppDraft } from '../../builders/messages/messageHeaders';
import { invokeRequest } from '../../client';
import { followDraftSaving } from '../../drafts';
import { LATE_CHANGE_OPTIONS, sendUnlessNewer } from '../../lateChanges';
import { peerKindOf } from '../../peerIds';
import { queueUpdate } from '../../updates/queue';

/** Saves the draft on the server, or deletes the saved one if there is no draft. */
export async function saveDraft({ chat, draft }: { chat: PeerReference; draft?: AppDraft }) {
  // A draft without a date, or no draft at all, counts as changed now by the server's clock, the
  // clock that the saved drafts are compared by.
  const { text, replyInfo, date = serverNowSeconds() } = draft ?? {};
  const request = new Api.messages.SaveDraft({
    peer: toInputPeer(chat),
    message: text?.text.trimEnd() ?? '',
    entities: text?.entities?.map(toProtocolEntity),
    replyTo: replyInfo && toInputReplyTo(replyInfo),
  });
  const topicId = replyInfo?.replyToTopId;
  const tell = (saved: AppDraft | undefined) =>
    queueUpdate({ '@type': 'draftMessage', chatId: chat.id, threadId: topicId, draft: saved });
  return followDraftSaving({ chat, replyInfo }, Boolean(text), {
    save: (isLatest) =>
      sendUnlessNewer(
        date,
        async () => {
          const saved = await fetchDraft(chat, topicId);
          // Checked after the wait, because another save may have begun meanwhile. The page then
          // isn't told about this older state.
          if (!isLatest()) return true;
          // Only a strictly later draft wins. With `date` 100, a saved draft of 100 gives false,
          // and one of 101 goes to the page and gives true.
          if (!saved?.date || saved.date <= date) return false;
          tell(saved);
          return true;
        },
        () => invokeRequest(request, { ...LATE_CHANGE_OPTIONS, shouldIgnoreErrors: true }),
      ),
    reload: async () => tell(await fetchDraft(chat, topicId)),
    // Keeping `replyInfo` keeps the topic id in it, so the same topic's draft is changed and not
    // that of the whole chat.
    remove: () => void saveDraft({ chat, draft: replyInfo && { replyInfo } }),
  });
}

/**
 * The result is undefined if there is no draft, if the request brings no answer, and for a topic
 * outside a channel, where nothing is requested.
 */
async function fetchDraft(chat: PeerReference, topicId: number | undefined) {
  const options = { shouldIgnoreErrors: true };
  let owner: { draft?: Api.TypeDraftMessage } | undefined;
  if (!topicId) {
    const request = new Api.messages.GetPeerDialogs({ peers: [toInputDialogPeer(chat)] });
    owner = (await invokeRequest(request, options))?.dialogs[0] as Api.Dialog | undefined;
  } else if (peerKindOf(chat.id) === 'channel') {
    const request = new Api.channels.GetForumTopicsByID({ channel: toInputChannel(chat), topics: [topicId] });
    owner = (await invokeRequest(request, options))?.topics[0] as Api.ForumTopic | undefined;
  }
  return owner?.draft && toAppDraft(owner.draft);
}
