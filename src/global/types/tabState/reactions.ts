import type { AppReaction } from '../../../shared/types';

export interface EmojiInteraction {
  id: number;
  animatedEffect: string;
  x?: number;
  y?: number;
  startSize?: number;
  isReversed?: boolean;
  /** Only set if the other person has started the effect. */
  messageId?: number;
}

/** The picker for a message or a story. It is open while `position` is set. */
export interface ReactionPickerState {
  position?: { x: number; y: number };
  chatId?: string;
  messageId?: number;
  storyPeerId?: string;
  storyId?: number;
  sendAsMessage?: boolean;
}

/** The reactions that the user has chosen for a message, until the server has confirmed exactly this choice. */
export interface UnconfirmedReactions {
  id: string;
  chosen: readonly AppReaction[];
  /** The server has told of another choice since, which may be older or of another device. */
  isDisputed?: true;
}

export interface ReactionsTabState {
  /**
   * The keys are those of the messages. Only the master tab receives the server's updates, so it also reads the entries
   * of the other tabs.
   */
  unconfirmedReactions?: Record<string, UnconfirmedReactions>;
  /** Reactions whose effect is playing, by the key of the message or story. */
  activeReactions: Record<string, AppReaction[]>;
  activeEmojiInteractions?: EmojiInteraction[];
  reactionPicker?: ReactionPickerState;
  reactorModal?: { chatId: string; messageId: number };
}
