import type { AppInvitePreview } from '../../../shared/types';
import type { ActionCall } from '../../actionPayloads';
import type { MessageListEntry } from './messages';

/** A toast. */
export interface AppNotification {
  localId: string;
  message: string;
  title?: string;
  className?: string;
  action?: ActionCall | ActionCall[];
  /** Without it the toast has no button. */
  actionText?: string;
  duration?: number;
}

export interface ErrorDialog {
  message: string;
  /** The message is a code of the server, not a text. */
  hasErrorKey?: boolean;
  isSlowMode?: boolean;
  textParams?: Record<string, string>;
}

export interface ContactRequestDialog {
  phoneNumber: string;
  firstName: string;
  lastName?: string;
  userId?: string;
  /** Where the question came up. */
  messageList: MessageListEntry;
}

export type AppDialog = ErrorDialog | AppInvitePreview | ContactRequestDialog;

export interface UiTabState {
  notifications: AppNotification[];
  /** A stack: the last one is shown. */
  dialogs: AppDialog[];
  confetti?: { lastConfettiTime: number; top?: number; left?: number; width?: number; height?: number };
  shouldSkipHistoryAnimations?: boolean;
}
