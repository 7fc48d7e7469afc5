/*
 * Lays the caller's options over a table of defaults; the client keeps the merged copy and reads
 * its settings from there.
 */
import { type ConnectionClass, ConnectionTCPObfuscated, HttpConnection } from '../connection/connection';
import type { Logger, LogLevel } from '../logger';
import { realSurroundings, type Surroundings } from '../surroundings';

export type ClientOptions = {
  surroundings?: Surroundings;
  connection?: ConnectionClass;
  fallbackConnection?: ConnectionClass;
  /**
   * Also compared with the stored session: if its address contains a colon while this is false, or
   * none while this is true, the client goes back to the default data centre.
   */
  useIPV6?: boolean;
  proxy?: unknown;
  requestRetries?: number;
  connectionRetries?: number;
  connectionRetriesToFallback?: number;
  retryDelay?: number;
  retryMainConnectionDelay?: number;
  autoReconnect?: boolean;
  /** The longest flood wait, in seconds, that a request sleeps through. */
  floodSleepLimit?: number;
  deviceModel?: string;
  systemVersion?: string;
  appVersion?: string;
  langCode?: string;
  systemLangCode?: string;
  baseLogger?: LogLevel | Logger;
  additionalDcsDisabled?: boolean;
  testServers?: boolean;
  dcId?: number;
  shouldAllowHttpTransport?: boolean;
  shouldForceHttpTransport?: boolean;
  shouldDebugExportedSenders?: boolean;
};

export const DEFAULT_DC_ID = 2;

const defaults = {
  surroundings: realSurroundings,
  connection: ConnectionTCPObfuscated as ConnectionClass,
  fallbackConnection: HttpConnection as ConnectionClass,
  useIPV6: false,
  requestRetries: 5,
  connectionRetries: Number.POSITIVE_INFINITY,
  connectionRetriesToFallback: 1,
  retryDelay: 1000,
  retryMainConnectionDelay: 10_000,
  autoReconnect: true,
  floodSleepLimit: 60,
  deviceModel: 'Unknown',
  systemVersion: '1.0',
  appVersion: '1.0',
  langCode: 'en',
  systemLangCode: 'en',
  additionalDcsDisabled: false,
  testServers: false,
  shouldAllowHttpTransport: false,
  shouldForceHttpTransport: false,
  shouldDebugExportedSenders: false,
};

/**
 * Fields with a default are no longer optional here; `proxy`, `baseLogger` and `dcId` have none
 * and may still be undefined.
 */
export type CompleteOptions = ClientOptions & typeof defaults;

export function completeOptions(options: ClientOptions): CompleteOptions {
  // An explicit undefined would overwrite its default in the spread below, so `{ retryDelay:
  // undefined }` still gives 1000. Other falsy values count as given: 0 stays 0.
  const given = Object.fromEntries(Object.entries(options).filter(([, value]) => value !== undefined));
  return { ...defaults, ...given };
}
