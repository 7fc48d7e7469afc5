// Every function that the page can call by name: each family exports its own. The page takes the types of its calls
// from here, so families export nothing else.
export { abortChatRequests, abortRequestGroup } from '../abortControllers';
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
export * from './connection';
export * from './media';
export * from './messages';
