import type { Component, VexelNode } from '../../../../framework';
import type { AppFormattedText, AppMessage, AppMessageContent } from '../../../../shared/types';
import type { MessageAlbum } from '../../messageList/groupMessages';
import type { ListContext } from '../../messageList/listContext';

export type ContentEntry = {
  message: AppMessage;
  /** The album whose main message this is. */
  album?: MessageAlbum;
};

/**
 * The props that all kinds of content get. Anything else is mapped from the global state by the content's component.
 */
export type ContentProps = ContentEntry & {
  list: ListContext;
  isForwarded: boolean;
  /** The content can be viewed, but not saved. */
  isProtected: boolean;
  isInSelectMode: boolean;
  isSelected: boolean;
  /** The content continues in the tail of the bubble, since there is no text between them. */
  hasCustomAppendix: boolean;
  /** The width in px. Only set if the bubble is wider than the content. */
  contentWidth?: number;
  /** The quoted part of the text that the user has jumped to. */
  focusedQuote?: string;
  /** The translation that is shown in place of the original text. */
  translatedText?: AppFormattedText;
  isTranslationPending?: boolean;
  /**
   * The time and status of the message. Only set for kinds with `hasMetaInside`, if there is no text that contains it.
   */
  meta?: VexelNode;
  /** Called when the user has revealed the spoilers of the text. */
  onSpoilersOpen?: () => void;
};

export type ContentPlace = ContentEntry & {
  isForwarded: boolean;
  noAvatars: boolean;
  isMobile: boolean;
};

/**
 * Describes how a kind of content changes its bubble. Without any of these fields, the bubble has its usual look, with
 * the time at the end.
 */
export type BubbleShape = {
  /** The class name of the bubble, for the styles of this kind. */
  className?: string;
  /** There is no bubble. The content lies on the background of the chat. */
  isCustomShape?: boolean;
  /**
   * The content fills the bubble up to its edges. It has no name of the sender above, and without a text, the bubble
   * has no background.
   */
  isMedia?: boolean;
  /** The content has words below its picture, which count as a text. */
  hasCaption?: boolean;
  /** Without a text, the bubble has no tail, since the content can't continue in it. */
  hasNoAppendix?: boolean | 'unless-forwarded';
  /** Without a text, the time is shown inside the content. For other kinds it's below. */
  hasMetaInside?: boolean;
  /** A fixed place for the time, whether there is a text or not: after everything else, or nowhere. */
  metaPosition?: 'standalone' | 'none';
};

/** A kind of content that a message can have besides its text. */
export type ContentKind = {
  /** Returns a truthy value if the message has this kind of content. */
  isIn: (content: AppMessageContent, entry: ContentEntry) => unknown;
  Component: Component<ContentProps>;
  shape?: BubbleShape | ((message: AppMessage) => BubbleShape);
  /** Returns the width in px before anything is loaded. The bubble gets this width, unless its text needs more. */
  measureWidth?: (place: ContentPlace) => number;
  isBelowText?: boolean;
  /** The component also shows the text of the message, so the bubble doesn't add it. */
  withText?: boolean;
};
