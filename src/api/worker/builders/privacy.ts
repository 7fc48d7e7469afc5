/*
 * Translates privacy keys and rules of the protocol into the app's names. The server's flat list
 * of rules is split in two: rules about whole audiences determine one visibility, and rules about
 * certain users or chats fill the lists of exceptions. Telling groups from channels relies on the
 * chats in localDb, so those should be stored before the rules are converted.
 */
import type { AppPrivacyKey, AppPrivacyRules, AppPrivacyVisibility } from '../../../shared/types';
import { Api } from '../../kordex';
import { localDb } from '../localDb';
import { peerIdOf } from '../peerIds';

const KEY_NAMES: Partial<Record<string, AppPrivacyKey>> = {
  PrivacyKeyPhoneNumber: 'phoneNumber',
  PrivacyKeyAddedByPhone: 'addByPhone',
  PrivacyKeyStatusTimestamp: 'lastSeen',
  PrivacyKeyProfilePhoto: 'profilePhoto',
  PrivacyKeyPhoneCall: 'phoneCall',
  PrivacyKeyPhoneP2P: 'phoneP2P',
  PrivacyKeyForwards: 'forwards',
  PrivacyKeyVoiceMessages: 'voiceMessages',
  PrivacyKeyChatInvite: 'chatInvite',
  PrivacyKeyAbout: 'bio',
};

/**
 * A key that the table doesn't list gives undefined.
 */
export function privacyKeyName(key: Api.TypePrivacyKey): AppPrivacyKey | undefined {
  return KEY_NAMES[key.className];
}

const VISIBILITIES: Partial<Record<string, AppPrivacyVisibility>> = {
  PrivacyValueAllowAll: 'everybody',
  PrivacyValueAllowContacts: 'contacts',
  PrivacyValueAllowCloseFriends: 'closeFriends',
  PrivacyValueDisallowContacts: 'nonContacts',
  PrivacyValueDisallowAll: 'nobody',
};

/**
 * Each exception rule replaces its whole list, so of two rules of the same kind the later one
 * counts.
 */
export function toAppPrivacyRules(rules: readonly Api.TypePrivacyRule[]): AppPrivacyRules {
  let visibility: AppPrivacyVisibility | undefined;
  const exceptions = {
    allowUserIds: [] as string[],
    allowChatIds: [] as string[],
    blockUserIds: [] as string[],
    blockChatIds: [] as string[],
  };

  for (const rule of rules) {
    if (rule instanceof Api.PrivacyValueAllowUsers) exceptions.allowUserIds = rule.users.map(toUserId);
    else if (rule instanceof Api.PrivacyValueDisallowUsers) exceptions.blockUserIds = rule.users.map(toUserId);
    else if (rule instanceof Api.PrivacyValueAllowChatParticipants) exceptions.allowChatIds = rule.chats.map(toChatId);
    else if (rule instanceof Api.PrivacyValueDisallowChatParticipants) {
      // The assignment below works only while visibility is unset, so the first audience rule
      // wins. After DisallowAll, a later AllowContacts changes nothing.
      exceptions.blockChatIds = rule.chats.map(toChatId);
    } else visibility ??= VISIBILITIES[rule.className];
  }

  // Without an audience rule the result is 'nobody', marked as unspecified so that callers can
  // tell it from an explicit choice.
  return { visibility: visibility ?? 'nobody', ...(!visibility && { isUnspecified: true }), ...exceptions };
}

function toUserId(protocolId: bigint) {
  return peerIdOf(protocolId, 'user');
}

/** The rules don't tell whether an id belongs to a basic group or a channel, so the stored chats decide. */
function toChatId(protocolId: bigint) {
  // For id 55 this is '-55'. If no such chat is stored, the channel form '-10055' is used.
  const groupId = peerIdOf(protocolId, 'chat');
  return groupId in localDb.chats ? groupId : peerIdOf(protocolId, 'channel');
}
