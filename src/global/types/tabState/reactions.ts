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

export type ReactionPickerState = { position?: { x: number; y: number } } & (
  | { chatId: string; messageId?: number; storyPeerId?: undefined; storyId?: undefined; sendAsMessage?: undefined }
  | { storyPeerId: string; storyId: number; sendAsMessage?: boolean; chatId?: undefined; messageId?: undefined }
);

export interface ReactionsTabState {
  /** Reactions whose effect plays, by the key of the message or story that shows it. */
  activeReactions: Record<string, AppReaction[]>;
  activeEmojiInteractions?: EmojiInteraction[];
  reactionPicker?: ReactionPickerState;
  reactorModal?: { chatId: string; messageId: number };
}
