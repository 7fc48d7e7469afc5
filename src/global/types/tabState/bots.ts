import type { AppAttachBot, AppAttachMenuPeerType, AppInlineBotResult, AppInputReplyInfo } from '../../../shared/types';
import type { ActionCall } from '../../actionPayloads';

export interface InlineBotData {
  id: string;
  query: string;
  /** Empty if there is no further page. */
  offset?: string;
  switchPm?: { text: string; startParam: string };
  switchWebview?: { text: string; url: string };
  canLoadMore: boolean;
  results: AppInlineBotResult[];
  /** The time until which the results can be reused, in milliseconds since the epoch. */
  cacheTime: number;
  help?: string;
  isGallery?: boolean;
}

/** The devices that a bot's web page can use, with the names from the browser's permission policy. */
export type PageDevice = 'camera' | 'microphone' | 'geolocation';

export interface OpenWebApp {
  /** Identifies this opening, since answers for the previous app may still arrive. */
  openingId: number;
  url: string;
  botId: string;
  buttonText: string;
  /** The chat in which the app was opened. The user may have opened another chat since. */
  peerId?: string;
  threadId?: number;
  queryId?: string;
  replyInfo?: AppInputReplyInfo;
  /** The slug of the invoice that the app has asked to open. */
  slug?: string;
}

export interface BotsTabState {
  /** False if no inline bot has this username. */
  inlineBots: { isLoading: boolean; byUsername: Record<string, InlineBotData | false> };
  /** `url` is safe to be shown in a frame. */
  openedGame?: { url: string; chatId: string; messageId: number };
  webApp?: OpenWebApp;
  urlAuth?: {
    url: string;
    button?: { chatId: string; messageId: number; buttonId: number };
    request: { domain: string; botId: string; shouldRequestWriteAccess?: boolean };
  };
  botTrustRequest?: {
    botId: string;
    type: 'game' | 'webApp' | 'botApp';
    shouldRequestWriteAccess?: boolean;
    onConfirm?: ActionCall;
  };
  requestedAttachBotInstall?: { bot: AppAttachBot; onConfirm?: ActionCall };
  requestedAttachBotInChat?: { bot: AppAttachBot; filter: AppAttachMenuPeerType[]; startParam?: string };
}
