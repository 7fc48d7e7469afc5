/*
 * Translates the app's privacy settings and report reasons into the protocol's request objects.
 * Keys, visibilities and reasons go through tables that hold the name of a class in Api, which is
 * then created without arguments. Exceptions for users and chats become rules of their own, with
 * access hashes taken from the settings or, failing that, from the worker's store.
 */
import type {
  AppInputPrivacyRules,
  AppPrivacyKey,
  AppPrivacyVisibility,
  AppReportReason,
} from '../../../../shared/types';
import { Api } from '../../../kordex';
import { findAccessHash } from '../../localDb';
import { protocolIdOf } from '../../peerIds';
import { toInputUser } from './inputPeers';

/**
 * The "as const" keeps each name a literal type, so that Api[name] resolves to one constructor.
 * The "satisfies" makes the type check fail when a new AppPrivacyKey has no entry here.
 */
const KEY_CLASSES = {
  phoneNumber: 'InputPrivacyKeyPhoneNumber',
  addByPhone: 'InputPrivacyKeyAddedByPhone',
  lastSeen: 'InputPrivacyKeyStatusTimestamp',
  profilePhoto: 'InputPrivacyKeyProfilePhoto',
  forwards: 'InputPrivacyKeyForwards',
  chatInvite: 'InputPrivacyKeyChatInvite',
  phoneCall: 'InputPrivacyKeyPhoneCall',
  phoneP2P: 'InputPrivacyKeyPhoneP2P',
  voiceMessages: 'InputPrivacyKeyVoiceMessages',
  bio: 'InputPrivacyKeyAbout',
} as const satisfies Record<AppPrivacyKey, string>;

export function toInputPrivacyKey(key: AppPrivacyKey): Api.TypeInputPrivacyKey {
  return new Api[KEY_CLASSES[key]]();
}

/** Close friends are missing: account settings don't have them, and stories add them by a rule of their own. */
const VISIBILITY_CLASSES = {
  everybody: 'InputPrivacyValueAllowAll',
  contacts: 'InputPrivacyValueAllowContacts',
  nonContacts: 'InputPrivacyValueDisallowContacts',
  nobody: 'InputPrivacyValueDisallowAll',
  closeFriends: undefined,
} as const satisfies Record<AppPrivacyVisibility, string | undefined>;

/**
 * Adds the exceptions before the general rule. Contacts with one allowed user, for example, give
 * AllowUsers and then AllowContacts. An empty list adds no rule, because a rule without members
 * would say nothing.
 */
export function toInputPrivacyRules({
  visibility,
  isUnspecified,
  allowedUsers,
  allowedChats,
  blockedUsers,
  blockedChats,
}: AppInputPrivacyRules): Api.TypeInputPrivacyRule[] {
  const rules: Api.TypeInputPrivacyRule[] = [];
  if (allowedUsers.length) {
    rules.push(new Api.InputPrivacyValueAllowUsers({ users: toInputUsers(allowedUsers) }));
  }
  if (allowedChats.length) {
    rules.push(new Api.InputPrivacyValueAllowChatParticipants({ chats: toProtocolIds(allowedChats) }));
  }
  if (blockedUsers.length) {
    rules.push(new Api.InputPrivacyValueDisallowUsers({ users: toInputUsers(blockedUsers) }));
  }
  if (blockedChats.length) {
    rules.push(new Api.InputPrivacyValueDisallowChatParticipants({ chats: toProtocolIds(blockedChats) }));
  }

  // Two cases leave the list without a general rule: isUnspecified, whatever the visibility says,
  // and close friends, whose entry in the table is undefined. The exceptions above are kept in
  // both.
  const visibilityClass = isUnspecified ? undefined : VISIBILITY_CLASSES[visibility];
  if (visibilityClass) rules.push(new Api[visibilityClass]());
  return rules;
}

/**
 * The default value looks up the store only when the settings have no hash for the user. If the
 * store has none either, toInputUser sends 0.
 */
function toInputUsers(users: AppInputPrivacyRules['allowedUsers']) {
  return users.map(({ id, accessHash = findAccessHash(id) }) => toInputUser({ id, accessHash }));
}

/**
 * Chats are named here by bare ids, without access hashes: '-55' as a basic group gives 55n,
 * '-1001234567890' as a supergroup gives 1234567890n. A chat without a type passes undefined on,
 * which leaves the kind to protocolIdOf.
 */
function toProtocolIds(chats: AppInputPrivacyRules['allowedChats']) {
  return chats.map(({ id, type }) => protocolIdOf(id, type && (type === 'chatTypeBasicGroup' ? 'chat' : 'channel')));
}

/**
 * Works like KEY_CLASSES: the type check demands an entry for each AppReportReason.
 */
const REPORT_REASON_CLASSES = {
  spam: 'InputReportReasonSpam',
  violence: 'InputReportReasonViolence',
  childAbuse: 'InputReportReasonChildAbuse',
  pornography: 'InputReportReasonPornography',
  copyright: 'InputReportReasonCopyright',
  fake: 'InputReportReasonFake',
  geoIrrelevant: 'InputReportReasonGeoIrrelevant',
  illegalDrugs: 'InputReportReasonIllegalDrugs',
  personalDetails: 'InputReportReasonPersonalDetails',
  other: 'InputReportReasonOther',
} as const satisfies Record<AppReportReason, string>;

export function toInputReportReason(reason: AppReportReason): Api.TypeReportReason {
  return new Api[REPORT_REASON_CLASSES[reason]]();
}
