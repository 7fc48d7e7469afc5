import type { AppAttachBot, AppAttachMenuPeerType, AppInlineBotResult, AppInputReplyInfo } from '../../../shared/types';
import type { ActionCall } from '../../actionPayloads';

export interface InlineBotData {
  id: string;
  query: string;
  /** Empty when no further page is known. */
  offset?: string;
  switchPm?: { text: string; startParam: string };
  switchWebview?: { text: string; url: string };
  canLoadMore: boolean;
  results: AppInlineBotResult[];
  /** Milliseconds since the epoch until which the results may be used again. */
  cacheTime: number;
  help?: string;
  isGallery?: boolean;
}

/** What a bot's page can use besides its frame, in the browser's words. */
export type PageDevice = 'camera' | 'microphone' | 'geolocation';

export interface OpenWebApp {
  /** Tells it from the one before, whose answers may still be on their way. */
  openingId: number;
  url: string;
  botId: string;
  buttonText: string;
  /** The chat that it was opened for. The user may have another one open by now. */
  peerId?: string;
  threadId?: number;
  queryId?: string;
  replyInfo?: AppInputReplyInfo;
  /** Of the invoice that the application asked to open. */
  slug?: string;
}

export interface BotsTabState {
  /** False stands for a name that is known to be no inline bot's. */
  inlineBots: { isLoading: boolean; byUsername: Record<string, InlineBotData | false> };
  /** Its address may be shown in a frame. */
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
