/*
 * Opens and closes the privacy editor of the story viewer, and sends a story's new audience to the
 * server. The editor actions only switch a flag in the viewer state of one tab, while the edit
 * itself writes nothing to the global state and doesn't wait for its request.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler } from '../../global';
import { updateStoryViewer } from '../../global/reducers';
import { buildApiPrivacyRules, selectPeer } from '../../global/selectors';
import type { AppPrivacyRules } from '../../shared/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    openStoryPrivacyEditor: { tabId?: number } | undefined;
    closeStoryPrivacyEditor: { tabId?: number } | undefined;
    /** The story itself changes when the server's update arrives. */
    editStoryPrivacy: { peerId: string; storyId: number; privacy: AppPrivacyRules };
  }
}

addActionHandler('openStoryPrivacyEditor', (global, _actions, payload) =>
  updateStoryViewer(global, { isPrivacyModalOpen: true }, payload?.tabId),
);

addActionHandler('closeStoryPrivacyEditor', (global, _actions, payload) =>
  updateStoryViewer(global, { isPrivacyModalOpen: false }, payload?.tabId),
);

addActionHandler('editStoryPrivacy', (global, _actions, { peerId, storyId, privacy }) => {
  const peer = selectPeer(global, peerId);
  if (!peer) return;

  const { visibility, isUnspecified, allowUserIds, allowChatIds, blockUserIds, blockChatIds } = privacy;
  // The rule builder takes one list of allowed and one of blocked ids, so the separate lists of
  // users and chats are joined in pairs.
  const rules = buildApiPrivacyRules(global, {
    visibility,
    isUnspecified,
    allowedIds: [...allowUserIds, ...allowChatIds],
    blockedIds: [...blockUserIds, ...blockChatIds],
  });
  void callApi('editStoryPrivacy', { peer, id: storyId, privacy: rules });
});
