/*
 * Builds the record of a sponsored message, including its target: a peer, an invite, a bot app or
 * a web page. Optional fields are spread in only when they hold something, so an empty string, a 0
 * or a missing value leaves no key. The photo of a sponsored web page is also stored in the local
 * database on the way.
 */
import type { AppSponsoredMessage, AppSponsoredWebPage } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { bytesToText } from '../../bytes';
import { addPhotoToLocalDb } from '../../localDb';
import { peerIdOfPeer } from '../../peerIds';
import { toAppBotApp } from '../bots';
import { toAppFormattedText } from '../formattedText';
import { toAppPhoto } from '../media';
import { toAppName } from '../names';

/**
 * Counted from the moment the record is built, and equal to 83 hours and 20 minutes.
 */
const LIFETIME_SECONDS = 300_000;

export function toAppSponsoredMessage(sponsored: Api.SponsoredMessage): AppSponsoredMessage {
  const { fromId, chatInvite, chatInviteHash, startParam, channelPost, webpage, app } = sponsored;
  const { sponsorInfo, additionalInfo, buttonText } = sponsored;
  return {
    randomId: bytesToText(sponsored.randomId),
    isBot: fromId instanceof Api.PeerUser,
    text: toAppFormattedText(sponsored.message, sponsored.entities),
    expiresAt: Math.round(Date.now() / 1000) + LIFETIME_SECONDS,
    isRecommended: sponsored.recommended,
    ...(webpage && { webPage: toAppSponsoredWebPage(webpage) }),
    ...(sponsored.showPeerPhoto && { isAvatarShown: true }),
    ...(fromId && { chatId: peerIdOfPeer(fromId) }),
    ...(chatInviteHash && { chatInviteHash }),
    ...(chatInvite && { chatInviteTitle: toAppName(titleOfInvite(chatInvite)) }),
    ...(startParam && { startParam }),
    ...(channelPost && { channelPostId: channelPost }),
    ...(sponsorInfo && { sponsorInfo }),
    ...(additionalInfo && { additionalInfo }),
    ...(buttonText && { buttonText }),
    ...(app && { botApp: toAppBotApp(app) }),
  };
}

/**
 * A chat invite carries its own title, while the other kinds wrap a chat. An empty chat has no
 * title, so the result may be undefined.
 */
function titleOfInvite(invite: Api.TypeChatInvite) {
  if (invite instanceof Api.ChatInvite) return invite.title;
  return invite.chat instanceof Api.ChatEmpty ? undefined : invite.chat.title;
}

function toAppSponsoredWebPage({ url, siteName, photo }: Api.SponsoredWebPage): AppSponsoredWebPage {
  if (!(photo instanceof Api.Photo)) return { url, siteName };

  // The record describes the photo, and the protocol object goes to the local database. Without a
  // real photo neither happens and the key is left out.
  addPhotoToLocalDb(photo);
  return { url, siteName, photo: toAppPhoto(photo) };
}
