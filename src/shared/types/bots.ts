/*
 * Describes bots as plain records: their profile and commands, their apps, their entries in the
 * attachment menu and their inline results. Pictures, videos and files use the shared media types.
 * There are only types here, so nothing is checked at run time.
 */
import type { AppDocument, AppPhoto, AppSticker, AppThumbnail, AppVideo, AppWebDocument } from './media';

export interface AppBotCommand {
  botId: string;
  command: string;
  description: string;
}

/**
 * `text` and `url` can be read only after `type` has been compared with 'webApp'.
 */
export type AppBotMenuButton = { type: 'webApp'; text: string; url: string } | { type: 'commands' };

export interface AppBotInfo {
  botId: string;
  description?: string;
  gif?: AppVideo;
  photo?: AppPhoto;
  /**
   * A button of the type 'commands' doesn't guarantee that `commands` is set.
   */
  menuButton: AppBotMenuButton;
  commands?: AppBotCommand[];
}

export interface AppBotApp {
  id: string;
  accessHash: string;
  title: string;
  description: string;
  shortName: string;
  photo?: AppPhoto;
  document?: AppDocument;
}

export type AppAttachMenuPeerType = 'bots' | 'users' | 'chats' | 'channels' | 'self';

export interface AppAttachBotIcon {
  name: string;
  document: AppDocument;
}

export interface AppAttachBot {
  id: string;
  shouldRequestWriteAccess?: boolean;
  shortName: string;
  isForAttachMenu?: boolean;
  isForSideMenu?: boolean;
  attachMenuPeerTypes?: AppAttachMenuPeerType[];
  icons: AppAttachBotIcon[];
  isInactive?: boolean;
  isDisclaimerNeeded?: boolean;
}

export interface AppInlineBotResult {
  id: string;
  queryId: string;
  /**
   * A plain string, so the compiler can't tell from it which of the optional media fields are
   * present.
   */
  type: string;
  title?: string;
  description?: string;
  sticker?: AppSticker;
  photo?: AppPhoto;
  gif?: AppVideo;
  thumbnail?: AppThumbnail;
  url?: string;
  webThumbnail?: AppWebDocument;
}
