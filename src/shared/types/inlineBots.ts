import type { AppPhoto, AppSticker, AppThumbnail, AppVideo, AppWebDocument } from './media';

export interface AppInlineBotResult {
  id: string;
  queryId: string;
  /** As the server names it; "sticker", "gif" and "video" have media of their own. */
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

export interface AppInlineBotSwitchToChat {
  text: string;
  startParam: string;
}

export interface AppInlineBotSwitchToWebview {
  text: string;
  url: string;
}
