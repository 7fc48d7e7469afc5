import type { AppInvitePreview } from '../../../shared/types';
import type { ActionCall } from '../../actionPayloads';
import type { MessageListEntry } from './messages';

/** A short message at the edge of the window (toast). */
export interface AppNotification {
  localId: string;
  message: string;
  title?: string;
  className?: string;
  action?: ActionCall | ActionCall[];
  /** The text of the toast's button. Without it, there is none. */
  actionText?: string;
  duration?: number;
}

export interface ErrorDialog {
  message: string;
  /** `message` is an error code of the server, not a text. */
  hasErrorKey?: boolean;
  isSlowMode?: boolean;
  textParams?: Record<string, string>;
}

export interface ContactRequestDialog {
  phoneNumber: string;
  firstName: string;
  lastName?: string;
  userId?: string;
  /** The message list in which the question appeared. */
  messageList: MessageListEntry;
}

export type AppDialog = ErrorDialog | AppInvitePreview | ContactRequestDialog;

export interface UiTabState {
  notifications: AppNotification[];
  /** A stack, of which the last dialog is shown. */
  dialogs: AppDialog[];
  confetti?: { lastConfettiTime: number; top?: number; left?: number; width?: number; height?: number };
  shouldSkipHistoryAnimations?: boolean;
}
