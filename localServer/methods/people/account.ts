/*
 * Reads and changes what belongs to a user's account: notifications, privacy, devices and a few
 * switches, along with wallpapers and emoji statuses. The settings live in the account's row, and
 * a handler that writes to it reports the row as changed afterwards. Notification settings are
 * kept under text names, which `notifyName` makes and `notifyPeer` reads back. Requests about a
 * device find it by its hash among the caller's own.
 */
import { pictureSize, storeDocument } from '../../files/media';
import { Api } from '../../schema';
import { notifySettingsOf } from '../../views/dialogViews';
import { withPeers } from '../../views/peerViews';
import { channelKey, chatKey, toPeer } from '../../world/peers';
import { type PrivacyTopic, privacyRulesOf } from '../../world/privacy';
import type { PeerKey } from '../../world/types';
import { badRequest } from '../failure';
import { peerOf, userOf } from '../inputs';
import { uploadedBytes } from '../media/incomingMedia';
import type { Call, On } from '../registry';
import { authorizationsOf, endAuthorization } from '../signIn/signIn';

/**
 * The part of the class name that `topicOf` cuts off.
 */
const INPUT_PRIVACY_KEY = 'InputPrivacyKey';

/** Settings, privacy, devices and notifications. */
export function addAccountMethods(on: On): void {
  on(Api.account.GetNotifySettings, ({ peer }, call) =>
    notifySettingsOf(call.world, call.userId, notifyName(call, peer)),
  );

  on(Api.account.UpdateNotifySettings, ({ peer, settings }, call) => {
    const { world, news, userId } = call;
    const name = notifyName(call, peer);
    const former = notifySettingsOf(world, userId, name);
    // A field that the request leaves out keeps its former value. False and 0 count as given, so
    // `muteUntil: 0` ends a mute. The other sound isn't read from the request and stays as it was.
    const changed = new Api.PeerNotifySettings({
      showPreviews: settings.showPreviews ?? former.showPreviews,
      silent: settings.silent ?? former.silent,
      muteUntil: settings.muteUntil ?? former.muteUntil,
      otherSound: former.otherSound,
    });
    world.account(userId).notify.set(name, changed);
    world.accounts.changed(userId);
    news.tell(userId, new Api.UpdateNotifySettings({ peer: notifyPeer(name), notifySettings: changed }));
    return true;
  });

  on(Api.account.GetNotifyExceptions, (_request, call) => {
    const { world, userId } = call;
    // The names `users`, `chats` and `broadcasts` have no colon, so the filter drops these general
    // settings and leaves those of single peers and topics.
    const updates = [...world.account(userId).notify]
      .filter(([name]) => name.includes(':'))
      .map(([name, notifySettings]) => new Api.UpdateNotifySettings({ peer: notifyPeer(name), notifySettings }));
    return new Api.Updates({ updates, ...withPeers(world, userId, updates), date: world.now(), seq: 0 });
  });

  on(Api.account.GetContactSignUpNotification, (_request, call) => call.world.account(call.userId).isSilentOnSignUp);
  on(Api.account.SetContactSignUpNotification, ({ silent }, call) => change(call, { isSilentOnSignUp: silent }));

  on(Api.account.GetContentSettings, (_request, call) => {
    const { showsSensitive } = call.world.account(call.userId);
    return new Api.account.ContentSettings({ sensitiveEnabled: showsSensitive, sensitiveCanChange: true });
  });
  on(Api.account.SetContentSettings, ({ sensitiveEnabled }, call) =>
    change(call, { showsSensitive: Boolean(sensitiveEnabled) }),
  );

  on(Api.account.GetGlobalPrivacySettings, (_request, call) => {
    const { archivesNewChats } = call.world.account(call.userId);
    return new Api.GlobalPrivacySettings({ archiveAndMuteNewNoncontactPeers: archivesNewChats });
  });
  on(Api.account.SetGlobalPrivacySettings, ({ settings }, call) => {
    // `change` returns true, but this request is answered with the settings, so its result isn't
    // passed on.
    change(call, { archivesNewChats: Boolean(settings.archiveAndMuteNewNoncontactPeers) });
    return settings;
  });

  on(Api.account.GetPrivacy, ({ key }, call) => answerRules(call, topicOf(key)));
  on(Api.account.SetPrivacy, ({ key, rules }, call) => {
    const { world, userId } = call;
    const topic = topicOf(key);
    // The new list replaces the old rules of the topic as a whole; nothing is merged.
    world.account(userId).privacy.set(
      topic,
      rules.map((rule) => storedRule(call, rule)),
    );
    world.accounts.changed(userId);
    return answerRules(call, topic);
  });

  on(Api.account.GetAuthorizations, (_request, call) => {
    // The device that asks is marked as current and shows the hash 0. The others show their own
    // hash, which the client sends back to end or change them.
    const authorizations = authorizationsOf(call.world, call.userId).map(
      (row) =>
        new Api.Authorization({
          current: row.id === call.caller.key.authorizationId,
          officialApp: true,
          unconfirmed: row.isUnconfirmed,
          callRequestsDisabled: row.refusesCalls,
          hash: row.id === call.caller.key.authorizationId ? 0n : row.hash,
          deviceModel: row.device.model,
          platform: row.device.platform,
          systemVersion: row.device.systemVersion,
          appName: 'Parlevox',
          appVersion: row.device.appVersion,
          dateCreated: row.dateCreated,
          dateActive: row.dateActive,
          ip: '127.0.0.1',
          country: 'This machine',
          region: '',
        }),
    );
    const { authorizationDays } = call.world.account(call.userId);
    return new Api.account.Authorizations({ authorizationTtlDays: authorizationDays, authorizations });
  });

  on(Api.account.ResetAuthorization, ({ hash }, call) => {
    endAuthorization(call, authorizationBy(call, hash));
    return true;
  });

  on(Api.account.ChangeAuthorizationSettings, ({ hash, confirmed, callRequestsDisabled }, call) => {
    const authorization = authorizationBy(call, hash);
    // Confirming clears the mark, and nothing here sets it again. For calls, undefined means no
    // change, while false lets them through again.
    if (confirmed) authorization.isUnconfirmed = undefined;
    if (callRequestsDisabled !== undefined) authorization.refusesCalls = callRequestsDisabled;
    call.world.authorizations.changed(authorization.id);
    return true;
  });

  on(Api.account.SetAuthorizationTTL, ({ authorizationTtlDays }, call) =>
    change(call, { authorizationDays: authorizationTtlDays }),
  );

  // No website signs anybody in through this server.
  on(Api.account.GetWebAuthorizations, () => new Api.account.WebAuthorizations({ authorizations: [], users: [] }));
  on(Api.account.ResetWebAuthorization, () => true);
  on(Api.account.ResetWebAuthorizations, () => true);

  // Nor does it reach a push service.
  on(Api.account.RegisterDevice, () => true);
  on(Api.account.UnregisterDevice, () => true);

  on(Api.account.GetWallPapers, (_request, call) => {
    // A wallpaper whose document isn't stored is left out, because `flatMap` drops the empty
    // array.
    const wallpapers = [...call.world.wallPapers.entries()].flatMap(([slug, id]) => {
      const document = call.world.documents.get(id);
      return document ? new Api.WallPaper({ slug, document }) : [];
    });
    // The hash is the number of wallpapers, so it changes when that number does.
    return new Api.account.WallPapers({ hash: BigInt(wallpapers.length), wallpapers });
  });

  on(Api.account.UploadWallPaper, ({ file, mimeType }, call) => {
    const bytes = uploadedBytes(call, file);
    const size = pictureSize(bytes);
    // The picture also serves as its own thumbnail. If no size can be read from the bytes, the
    // document is stored without a size and without a thumbnail.
    const document = storeDocument(call.server, {
      bytes,
      mimeType,
      attributes: size ? [new Api.DocumentAttributeImageSize({ w: size.width, h: size.height })] : [],
      thumb: size && { type: 'm', ...size, bytes },
    });
    // `GetWallPapers` lists this map, so the new wallpaper appears there for every user.
    const slug = call.world.randomText(9);
    call.world.wallPapers.set(slug, document.id);
    return new Api.WallPaper({ slug, document });
  });

  on(Api.account.GetRecentEmojiStatuses, (_request, call) => {
    // Without such a set the list is empty and the hash is 0.
    const set = [...call.world.stickerSets.values()].find(({ purpose }) => purpose === 'EmojiDefaultStatuses');
    const statuses = (set?.documentIds ?? []).map((documentId) => new Api.EmojiStatus({ documentId }));
    return new Api.account.EmojiStatuses({ hash: BigInt(statuses.length), statuses });
  });
}

/**
 * Writes the values over the account's row and reports the change. `Object.assign` copies
 * undefined too, so a flag that may be absent has to go through `Boolean` first if it should be
 * stored as false.
 */
function change(call: Call, values: Partial<ReturnType<Call['world']['account']>>): true {
  Object.assign(call.world.account(call.userId), values);
  call.world.accounts.changed(call.userId);
  return true;
}

/**
 * Makes the name under which settings are stored. A peer has its key, topic 5 in it has the key
 * followed by `/5`, and the general settings have fixed words. A change here needs the same change
 * in `notifyPeer`, or stored names can't be read back.
 */
function notifyName(call: Call, input: Api.TypeInputNotifyPeer): string {
  if (input instanceof Api.InputNotifyPeer) return peerOf(call, input.peer);
  if (input instanceof Api.InputNotifyForumTopic) return `${peerOf(call, input.peer)}/${input.topMsgId}`;
  if (input instanceof Api.InputNotifyUsers) return 'users';
  return input instanceof Api.InputNotifyChats ? 'chats' : 'broadcasts';
}

function notifyPeer(name: string): Api.TypeNotifyPeer {
  if (name === 'users') return new Api.NotifyUsers();
  if (name === 'chats') return new Api.NotifyChats();
  if (name === 'broadcasts') return new Api.NotifyBroadcasts();
  // The slash parts the peer's key from the topic. A name without one leaves `topMsgId` undefined
  // and means the whole peer.
  const [peer, topMsgId] = name.split('/');
  if (topMsgId) return new Api.NotifyForumTopic({ peer: toPeer(peer as PeerKey), topMsgId: Number(topMsgId) });
  return new Api.NotifyPeer({ peer: toPeer(peer as PeerKey) });
}

/**
 * Takes the topic from the class name: `InputPrivacyKeyVoiceMessages` becomes `VoiceMessages`, the
 * topic that is asked for when somebody sends a voice message. The class names must therefore keep
 * their full form at run time.
 */
function topicOf(key: Api.TypeInputPrivacyKey): PrivacyTopic {
  return key.className.slice(INPUT_PRIVACY_KEY.length) as PrivacyTopic;
}

function answerRules(call: Call, topic: PrivacyTopic): Api.account.PrivacyRules {
  const rules = privacyRulesOf(call.world, call.userId, topic);
  const chats = rules.flatMap((rule) => ('chats' in rule ? rule.chats : []));
  // A rule holds bare ids, which don't tell a chat from a channel. The id 7 is therefore looked
  // for under both keys.
  const keys = chats.flatMap((id) => [chatKey(id), channelKey(id)]);
  return new Api.account.PrivacyRules({ rules, ...withPeers(call.world, call.userId, rules, keys) });
}

/**
 * Turns a rule from a request into the kind that is stored and sent back. Users are resolved to
 * their ids, while chats are already given as ids and are taken over.
 */
function storedRule(call: Call, rule: Api.TypeInputPrivacyRule): Api.TypePrivacyRule {
  const ids = 'users' in rule ? rule.users.map((input) => userOf(call, input).id) : [];
  if (rule instanceof Api.InputPrivacyValueAllowUsers) return new Api.PrivacyValueAllowUsers({ users: ids });
  if (rule instanceof Api.InputPrivacyValueDisallowUsers) return new Api.PrivacyValueDisallowUsers({ users: ids });
  if (rule instanceof Api.InputPrivacyValueAllowChatParticipants) {
    return new Api.PrivacyValueAllowChatParticipants({ chats: rule.chats });
  }
  if (rule instanceof Api.InputPrivacyValueDisallowChatParticipants) {
    return new Api.PrivacyValueDisallowChatParticipants({ chats: rule.chats });
  }
  if (rule instanceof Api.InputPrivacyValueAllowContacts) return new Api.PrivacyValueAllowContacts();
  if (rule instanceof Api.InputPrivacyValueDisallowContacts) return new Api.PrivacyValueDisallowContacts();
  if (rule instanceof Api.InputPrivacyValueAllowCloseFriends) return new Api.PrivacyValueAllowCloseFriends();
  // Whatever matched none of the kinds above ends as the strictest rule, which lets nobody in.
  return rule instanceof Api.InputPrivacyValueAllowAll
    ? new Api.PrivacyValueAllowAll()
    : new Api.PrivacyValueDisallowAll();
}

/**
 * Searches the caller's own devices only, so the hash of somebody else's device fails just like an
 * unknown one. The row is the stored one, and after changing it the caller has to report it.
 */
function authorizationBy(call: Call, hash: bigint) {
  const found = authorizationsOf(call.world, call.userId).find((authorization) => authorization.hash === hash);
  if (!found) throw badRequest('HASH_INVALID');
  return found;
}
