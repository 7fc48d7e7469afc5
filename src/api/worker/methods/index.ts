// Every function that the page can call by name: each family exports its own. The page takes the types of its calls
// from here, so families export nothing else.
export { abortChatRequests, abortRequestGroup } from '../abortControllers';
export { reportConnection } from '../client';
export { broadcastLocalDbUpdateFull } from '../localDb';
export {
  provideAuthCode,
  provideAuthPassword,
  provideAuthPhoneNumber,
  provideAuthRegistration,
  restartAuth,
  restartAuthWithQr,
} from '../signIn';
export { requestChannelDifference } from '../updates/manager';
export * from './bots';
export * from './calls';
export * from './chats';
export * from './configuration';
export * from './connection';
export * from './folders';
export * from './inviteLinks';
export * from './media';
export * from './members';
export * from './messages';
export * from './payments';
export * from './reactions';
export * from './settings';
export * from './statistics';
export * from './stickers';
export * from './stories';
export * from './topics';
export * from './twoFaPassword';
export * from './usernames';
export * from './users';
