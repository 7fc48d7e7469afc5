/*
 * Decides from the user's settings whether the media of a message loads or plays by itself.
 * Loading depends on the kind of media, the sender and the type of chat, while playing depends on
 * the kind of video alone. An unknown chat gives undefined for loading, as does a message without
 * video for playing.
 */
import { isUserId } from '../../shared/peerIds';
import type { AppMessage } from '../../shared/types';
import { isChatChannel, isChatGroup } from '../helpers/chats';
import type { GlobalState } from '../types';
import { selectChat, selectIsCurrentUser } from './chats';
import { selectSender } from './messages';
import { selectPerformanceSetting, selectSettings } from './settings';
import { selectIsContact } from './users';

/** Tells whether the settings allow this message's media to load automatically. */
export function selectCanAutoLoadMedia(global: GlobalState, message: AppMessage) {
  const chat = selectChat(global, message.chatId);
  if (!chat) return undefined;

  const kind = getAutoLoadKind(message);
  if (!kind) return true;

  const settings = selectSettings(global);
  const sender = selectSender(global, message);
  const isFromContact = sender && (selectIsCurrentUser(global, sender.id) || selectIsContact(global, sender));

  // One matching permission is enough: a contact's photo in a group loads if either the contacts
  // or the groups setting is on. The current user's own messages count as coming from a contact.
  return Boolean(
    (isFromContact && settings[`canAutoLoad${kind}FromContacts`]) ||
      (!isFromContact && isUserId(chat.id) && settings[`canAutoLoad${kind}InPrivateChats`]) ||
      (isChatGroup(chat) && settings[`canAutoLoad${kind}InGroups`]) ||
      (isChatChannel(chat) && settings[`canAutoLoad${kind}InChannels`]),
  );
}

export function selectCanAutoPlayMedia(global: GlobalState, { content }: AppMessage) {
  const video = content.video ?? content.webPage?.video;
  if (!video) return undefined;
  return selectPerformanceSetting(global, video.isRound || video.isGif ? 'autoplayGifs' : 'autoplayVideos');
}

function getAutoLoadKind({ content }: AppMessage) {
  const { photo, video, webPage, audio, voice, document } = content;
  // A photo wins over a video, so a web page with both is treated as 'Photo'.
  if (photo ?? webPage?.photo) return 'Photo';
  if (video ?? webPage?.video) return 'Video';
  return (audio ?? voice ?? document) ? 'File' : undefined;
}
