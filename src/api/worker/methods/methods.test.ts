/*
 * Calls each exported worker method through the same message handler that the page uses, with a
 * local server behind a small fake client. The test doesn't check results in detail. It collects
 * faults: requests that the server can't understand, errors that don't come from the server, and
 * protocol objects in answers to the page. Methods get the shared `usual` record or their entry in
 * `ownArguments`, and the types force an entry where the record doesn't fit.
 */
import { expect, test } from 'vitest';
import { startLocalServer } from '../../../../localServer';
import { RequestFailure } from '../../../../localServer/methods/failure';
import { makeChat, makeMessage, makeUser } from '../../../../test/makers';
import { ApiMediaFormat } from '../../../shared/constants';
import { Api, type ParlevoxClient, type TlRequest } from '../../kordex';
import { toAppChat } from '../builders/chats';
import { toAppUser } from '../builders/users';
import { setClient } from '../client';
import { connectOrigin } from '../origin';
import { makePageCallHandler } from '../pageCallHandler';
import * as methods from '.';

type Methods = typeof methods;
type Name = keyof Methods;

/**
 * The account under which all requests of this test run on the local server.
 */
const PHONE = '12025550101';
const accessHash = '1';
const seconds = 1_800_000_000;
/**
 * This object and `user` are shared by reference with the argument records below. The test later
 * fills them with a real group and user, and the records see that change.
 */
const chat = makeChat({ id: '-1001500000001', accessHash });
const user = makeUser({ id: '100000002', accessHash });
const message = makeMessage({ id: 1, chatId: chat.id });
const call = { id: '1', accessHash };
const photo = { id: '1', thumbnail: { width: 1, height: 1, dataUri: '' }, sizes: [] };
const file = new File(['file'], 'name');
const poll = { id: '1', summary: { question: '', answers: [] }, results: {} };
const folderUpdate = { id: 2, title: 'Folder', includedChatIds: [], excludedChatIds: [] };
const dhConfig = { g: 3, p: [23], random: [1] };
const inputInvoice = { slug: 'slug' };

/** Most methods can be called with this record, because each uses only the fields it needs. */
const usual = {
  id: chat.id,
  accessHash,
  chat,
  peer: chat,
  channel: chat,
  fromChat: chat,
  toChat: chat,
  chatId: chat.id,
  user,
  users: [user],
  peers: [chat],
  bot: user,
  admin: user,
  sendAs: user,
  participant: user,
  call,
  groupCall: call,
  app: call,
  message,
  messages: [message],
  messageId: message.id,
  messageIds: [message.id],
  ids: [message.id],
  storyId: 1,
  topicId: 1,
  threadId: -1,
  folderId: 2,
  stickerSetId: '1',
  stickerSetInfo: call,
  resultId: '1',
  queryId: '1',
  formId: '1',
  buttonId: 1,
  sticker: photo,
  gif: photo,
  photo,
  poll,
  inputInvoice,
  requestInfo: {},
  link: 'link',
  slug: 'slug',
  hash: '1',
  url: 'https://example.org',
  username: 'somebody',
  title: 'Title',
  query: 'word',
  langCode: 'en',
  toLanguageCode: 'en',
  langPack: 'macos',
  sourceLangPacks: ['macos'],
  keys: ['Save'],
  language: 'en',
  fromVersion: 0,
  emoticon: '👍',
  emoji: '👍',
  random: '1',
  timestamp: seconds,
  scheduledAt: seconds,
  timestamps: [0],
  slots: [1],
  options: ['1'],
  documentId: ['1'],
  reason: 'spam' as const,
  description: '',
  buttonText: 'Send',
  appName: 'app',
  customMethod: 'method',
  parameters: '{}',
  params: {},
  token: 'token',
  action: { type: 'typing' },
  reaction: { emoticon: '👍' },
  adminRights: {},
  bannedRights: {},
  gAHash: [1],
  gB: [1],
  gA: [1],
  keyFingerprint: '1',
  firstName: 'Ada',
  lastName: 'Winter',
  days: 30,
  rating: 5,
  comment: '',
  isEnabled: true,
  isMuted: true,
  isPinned: true,
  isHidden: true,
  isActive: true,
  isApproved: true,
  isProtected: true,
  isForPast: true,
  shouldBePinned: true,
  shouldArchiveAndMuteNewNonContact: true,
  subscribed: true,
};

/**
 * True for a method without parameters and for one that accepts `usual` as its only argument.
 * `updateChatTitle` takes a chat and a title, so it gives false and needs its own entry.
 */
type TakesUsual<Key extends Name> =
  Parameters<Methods[Key]> extends [] ? true : [typeof usual] extends Parameters<Methods[Key]> ? true : false;

const rules = {
  visibility: 'everybody' as const,
  allowedUsers: [],
  allowedChats: [],
  blockedUsers: [],
  blockedChats: [],
};

/** The arguments of methods that don't accept the usual record. The types make sure that none is missing. */
const ownArguments: { [Key in Name as TakesUsual<Key> extends true ? never : Key]: Parameters<Methods[Key]> } = {
  abortRequestGroup: ['search'],
  acceptPhoneCall: [[dhConfig]],
  addChatMembers: [chat, [user]],
  broadcastLocalDbUpdateFull: [],
  cancelPayment: ['1'],
  checkPassword: ['password'],
  checkUsername: ['somebody'],
  clearPassword: ['password'],
  confirmPhoneCall: [[[1], [65], [0, 1]]],
  createPhoneCallState: [[true]],
  decodePhoneCallData: [[[1]]],
  deleteChannel: [{ channelId: chat.id, accessHash }],
  deleteChatFolder: [2],
  deleteChatMember: [chat, user],
  deleteProfilePhotos: [[photo]],
  destroy: [],
  downloadMedia: [{ url: 'avatar100000002', mediaFormat: ApiMediaFormat.BlobUrl }],
  editChatFolder: [{ id: 2, folderUpdate }],
  editStoryPrivacy: [{ peer: user, id: 1, privacy: rules }],
  encodePhoneCallData: [['{}']],
  fetchAppConfig: [0],
  fetchBlockedUsers: [],
  fetchChat: [{ type: 'user', user }],
  fetchChats: [{ limit: 100 }],
  fetchCommonChats: [user.id, accessHash],
  fetchMembers: [chat.id, accessHash],
  fetchPeerColors: [0],
  fetchPrivacySettings: ['lastSeen'],
  fetchRecentEmojiStatuses: ['0'],
  fetchTemporaryPaymentPassword: ['password'],
  fetchWebPagePreview: [{ text: { text: 'example.org' } }],
  getChatByPhoneNumber: ['12025550102'],
  getChatByUsername: ['ben_harbor'],
  getReceipt: [chat, 1],
  joinChannel: [{ channelId: chat.id, accessHash }],
  leaveChannel: [{ channelId: chat.id, accessHash }],
  openChatByInvite: ['hash'],
  provideAuthCode: ['12345'],
  provideAuthPassword: ['password'],
  provideAuthPhoneNumber: [PHONE],
  provideRecoveryEmailCode: ['12345'],
  registerDevice: ['token'],
  reorderUsernames: [{ usernames: ['ada_winter'] }],
  requestChannelDifference: [chat.id],
  requestPhoneCall: [[dhConfig]],
  saveCloseFriends: [[user.id]],
  sendMessage: [{ chat, text: 'Hello' }],
  sendSignalingData: [{ call, data: [1] }],
  sendWebViewData: [{ bot: user, buttonText: 'Send', data: '{}' }],
  setAllowHttpTransport: [true],
  setForceHttpTransport: [true],
  setPrivacySettings: ['lastSeen', rules],
  setShouldDebugExportedSenders: [true],
  sortChatFolders: [[0, 2]],
  terminateAuthorization: ['1'],
  terminateWebAuthorization: ['1'],
  toggleJoinRequest: [chat, true],
  toggleJoinToSend: [chat, true],
  unregisterDevice: ['token'],
  updateChatAbout: [chat, 'About'],
  updateChatTitle: [chat, 'Title'],
  updateContactSignUpNotification: [true],
  updateContentSettings: [true],
  updateIsOnline: [true],
  updateNotificationSettings: ['contact', { isSilent: true, shouldShowPreviews: true }],
  updatePassword: ['', 'password'],
  updateRecoveryEmail: ['password', 'ada@example.org'],
  updateUsername: ['somebody'],
  uploadProfilePhoto: [file],
  uploadWallpaper: [file],
};

/**
 * Matches refusals which show that the request itself was wrong, by the start of their message. A
 * refusal such as `PEER_ID_INVALID` doesn't match: the server understood the request and merely
 * declined it.
 */
const NOT_UNDERSTOOD = /^(METHOD_UNKNOWN|INPUT_)/;

/**
 * Node runs pending promise callbacks before `setImmediate` fires, so a method can get through its
 * chain of awaits before the next one starts.
 */
const settle = () => new Promise((resolve) => setImmediate(resolve));

/** Whether the value contains a protocol object. These lose their classes on the way to the page. */
function holdsProtocolObject(value: unknown): boolean {
  // Looks for the property and not for a class, because a cloned object has lost its prototype.
  // The search goes through nested objects and arrays, so the value must not contain a cycle.
  if (!value || typeof value !== 'object') return false;
  return 'CONSTRUCTOR_ID' in value || Object.values(value).some(holdsProtocolObject);
}

test('every method can be called by name, and the server understands what it asks', async () => {
  const server = await startLocalServer({ ports: 'none', log: () => undefined });
  const runAsAda = <Request extends TlRequest>(request: Request) => server.control.runAs({ phone: PHONE, request });
  const found = runAsAda(new Api.contacts.ResolveUsername({ username: 'ben_harbor' }));
  const made = runAsAda(new Api.channels.CreateChannel({ title: 'Group', about: '', megagroup: true })) as Api.Updates;
  // `Object.assign` changes the shared objects in place, as a new object wouldn't reach the
  // argument records. Strings that were copied from them earlier, such as `usual.chatId`, are not
  // affected.
  Object.assign(user, toAppUser(found.users[0] as Api.User));
  Object.assign(chat, toAppChat(made.chats[0]));

  const faults: string[] = [];
  // Messages of errors that may reach the page. `invoke` adds each one that the server gives; the
  // first entry is allowed without having come from there.
  const refusals = new Set(['There is no phone call']);
  // Passes requests to the local server and sorts its errors. The error is thrown again in any
  // case, so that the method under test deals with it as it would with a real client.
  const invoke = async (request: TlRequest) => {
    try {
      return runAsAda(request);
    } catch (error) {
      const { message, stack } = error as Error;
      // An error of another class than `RequestFailure` is a crash in the server's code and counts
      // as a fault, whatever its message says.
      const isUnderstood = error instanceof RequestFailure && !NOT_UNDERSTOOD.test(message);
      if (!isUnderstood) faults.push(`${request.className}: ${stack}`);
      refusals.add(message);
      throw error;
    }
  };
  const uploadFile = async () => new Api.InputFile({ id: 1n, parts: 1, name: 'name', md5Checksum: '' });
  const session = { getAuthKey: () => ({ getKey: () => new Uint8Array(256) }) };
  const client = { invoke, invokeBeacon: invoke, uploadFile, session };
  setClient(
    new Proxy(client, {
      // Any other member of the client is a function that returns undefined, so methods that use
      // one don't need it listed above.
      get: (target, name) => target[name as never] ?? (() => undefined),
    }) as unknown as ParlevoxClient,
  );
  connectOrigin({
    postMessage(answer) {
      // `postMessage` to a page clones in the same way, so the check sees what the page would get.
      // Cloning also throws for a value that can't be sent, such as a function.
      if (holdsProtocolObject(structuredClone(answer))) faults.push(`A protocol object has left with ${answer.type}`);
      const error = answer.type === 'methodResponse' && answer.error;
      // An error that the server never gave was raised in the worker itself. The set grows during
      // the whole run, so a message seen with an earlier method is also accepted here.
      if (error && !refusals.has(error.message)) faults.push(`${answer.messageId}: ${error.message}`);
    },
  });

  const handleMessage = makePageCallHandler(methods, () => undefined);
  for (const name of Object.keys(methods)) {
    const args = (ownArguments as Record<string, unknown[]>)[name] ?? [usual];
    // The call isn't awaited, because a method that never settles would stop the loop. The name
    // doubles as the message id, which lets a fault name its method.
    void handleMessage({ type: 'callMethod', messageId: name, name, args });
    await settle();
  }
  // Faults are compared once at the end, so a failing run lists them all and not just the first.
  expect(faults).toEqual([]);
  await server.stop();
});
