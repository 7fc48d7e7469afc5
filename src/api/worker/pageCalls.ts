import type { CallProgress, CallResponse } from '../../shared/pendingCalls';
import type { AppUpdate, SessionData } from '../../shared/types';
import type { LocalDb } from './localDb';

export type PlatformName = 'iOS' | 'macOS' | 'Windows' | 'Android' | 'Linux';

/** Of a chat, or of one topic in it. */
export type TimedMute = { chatId: string; topicId?: number; muteUntil: number };

/** What the page knows and the worker can't find out by itself. */
export type ApiInitialArgs = {
  userAgent?: string;
  platform?: PlatformName;
  /** The stored session; none for a first start. */
  sessionData?: SessionData;
  /** None before the first sign-in. */
  currentUserId?: string;
  /** Of users and channels, by their ids: what is written right after a start may name them. */
  accessHashes?: Record<string, string>;
  /** The worker tells when they end, and the one that was to do so may have gone. */
  timedMutes?: TimedMute[];
  serverTimeOffset?: number;
  isTest?: boolean;
  isWebmSupported?: boolean;
  /** The largest download, in bytes, that is kept in memory. */
  maxBufferSize?: number;
  webAuthToken?: string;
  dcId?: number;
  mockScenario?: string;
  shouldForceHttpTransport?: boolean;
  shouldAllowHttpTransport?: boolean;
  shouldDebugExportedSenders?: boolean;
};

export const CONSOLE_METHODS = ['log', 'error', 'warn', 'info', 'debug'] as const;

export type ConsoleMethod = (typeof CONSOLE_METHODS)[number];

type Call = { messageId?: string };

export type MessageToWorker =
  | ({ type: 'initApi'; args: [initialArgs: ApiInitialArgs, localDb?: Partial<LocalDb>] } & Call)
  | ({ type: 'callMethod'; name: string; args: unknown[]; withCallback?: true } & Call)
  | { type: 'cancelProgress'; messageId: string }
  | { type: 'ping'; messageId: string }
  | { type: 'toggleDebugMode'; isEnabled: boolean }
  | { type: 'networkChange'; isOnline: boolean };

export type MessageFromWorker =
  | { type: 'updates'; updates: AppUpdate[] }
  | ({ type: 'methodResponse' } & CallResponse)
  | ({ type: 'methodCallback' } & CallProgress)
  | { type: 'debugLog'; level: ConsoleMethod; args: unknown[] }
  | { type: 'unhandledError'; error: { message: string } }
  /** The page sends the bytes, because it does so even while it is closing. */
  | { type: 'sendBeacon'; url: string; data: Uint8Array };
