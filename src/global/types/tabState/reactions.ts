import type { AppReaction } from '../../../shared/types';

export interface EmojiInteraction {
  id: number;
  animatedEffect: string;
  x?: number;
  y?: number;
  startSize?: number;
  isReversed?: boolean;
  /** Only when the other side started it. */
  messageId?: number;
}

/** For a message or a story. It is open while it has a place. */
export interface ReactionPickerState {
  position?: { x: number; y: number };
  chatId?: string;
  messageId?: number;
  storyPeerId?: string;
  storyId?: number;
  sendAsMessage?: boolean;
}

/** What the user has chosen for a message, until the server has answered to this very choice. */
export interface UnconfirmedReactions {
  id: string;
  chosen: readonly AppReaction[];
}

export interface ReactionsTabState {
  /** By the key of the message. The master, which hears the server, goes by those of all tabs. */
  unconfirmedReactions?: Record<string, UnconfirmedReactions>;
  /** Reactions whose effect plays, by the key of the message or story that shows it. */
  activeReactions: Record<string, AppReaction[]>;
  activeEmojiInteractions?: EmojiInteraction[];
  reactionPicker?: ReactionPickerState;
  reactorModal?: { chatId: string; messageId: number };
}
