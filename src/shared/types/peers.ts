/*
 * Joins users and chats into one peer type, and describes small records that belong to peers, such
 * as usernames and colours.
 */
import type { AppChat } from './chats';
import type { AppUser } from './users';

export type AppPeer = AppUser | AppChat;

export interface AppUsername {
  username: string;
  isActive?: true;
  isEditable?: true;
}

export interface AppPeerColor {
  /** Index into the palette that the server publishes. */
  color?: number;
  backgroundEmojiId?: string;
}

export interface AppEmojiStatus {
  documentId: string;
  until?: number;
}

export type AppFakeType = 'scam' | 'fake';
