import type { AppDocument } from './media';

export interface AppEmojiReaction {
  emoticon: string;
  documentId?: undefined;
}

export interface AppCustomEmojiReaction {
  documentId: string;
  emoticon?: undefined;
}

export type AppReaction = AppEmojiReaction | AppCustomEmojiReaction;

export interface AppReactionCount {
  /** The position among the reactions that the current user has chosen. 0 is a valid position. */
  chosenOrder?: number;
  count: number;
  reaction: AppReaction;
}

export interface AppRecentReaction {
  peerId: string;
  reaction: AppReaction;
  addedDate: number;
  isUnread?: boolean;
  isBig?: boolean;
  isOwn?: boolean;
}

export interface AppReactions {
  canSeeList?: boolean;
  results: AppReactionCount[];
  recentReactions?: AppRecentReaction[];
}

export type AppChatReactions = { type: 'all'; areCustomAllowed?: boolean } | { type: 'some'; allowed: AppReaction[] };

/** A reaction that the server offers, with its animations. */
export interface AppAvailableReaction {
  selectAnimation?: AppDocument;
  appearAnimation?: AppDocument;
  activateAnimation?: AppDocument;
  effectAnimation?: AppDocument;
  staticIcon?: AppDocument;
  aroundAnimation?: AppDocument;
  centerIcon?: AppDocument;
  reaction: AppEmojiReaction;
  title: string;
  isInactive?: boolean;
  isPremium?: boolean;
}
