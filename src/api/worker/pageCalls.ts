import type { CallProgress, CallResponse } from '../../shared/pendingCalls';
import type { AppUpdate, SessionData } from '../../shared/types';
import type { LocalDb } from './localDb';

export type PlatformName = 'iOS' | 'macOS' | 'Windows' | 'Android' | 'Linux';

/** The mute of a chat, or of one topic in it. */
export type TimedMute = { chatId: string; topicId?: number; muteUntil: number };

/** What the worker needs to know from the page at its start. */
export type ApiInitialArgs = {
  userAgent?: string;
  platform?: PlatformName;
  /** The stored session. Missing when the client starts for the first time. */
  sessionData?: SessionData;
  /** Missing before the first sign-in. */
  currentUserId?: string;
  /** The access hashes of users and channels by their ids. Requests may need them before the worker has loaded any. */
  accessHashes?: Record<string, string>;
  /** Mutes that will end. The worker tells the page when they do; an earlier worker may have stopped before that. */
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
  | { type: 'unhandledError'; error: { message: string } };
