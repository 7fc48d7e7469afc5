import type { Component, VexelNode } from '../../../../framework';
import type { AppFormattedText, AppMessage, AppMessageContent } from '../../../../shared/types';
import type { MessageAlbum } from '../../messageList/groupMessages';
import type { ListContext } from '../../messageList/listContext';

export type ContentEntry = {
  message: AppMessage;
  /** Of which it is the main message. */
  album?: MessageAlbum;
};

/** What every kind of content is told. Whatever else it needs of the state, it maps by itself. */
export type ContentProps = ContentEntry & {
  list: ListContext;
  isForwarded: boolean;
  /** May be looked at, but not saved. */
  isProtected: boolean;
  isInSelectMode: boolean;
  isSelected: boolean;
  /** The tail of the bubble goes on from the content, since no text stands between them. */
  hasCustomAppendix: boolean;
  /** In px, when the bubble is wider than what should fill it. */
  contentWidth?: number;
  /** What the user has been led to, within the text. */
  focusedQuote?: string;
  /** Stands for the text. */
  translatedText?: AppFormattedText;
  isTranslationPending?: boolean;
  /** The time and what belongs to it. Only where the shape `hasMetaInside`, and no text ends with it. */
  meta?: VexelNode;
  /** The user has uncovered the spoilers of the text. */
  onSpoilersOpen?: () => void;
};

export type ContentPlace = ContentEntry & {
  isForwarded: boolean;
  noAvatars: boolean;
  isMobile: boolean;
};

/** What a kind makes of the bubble around it. Without any of it that is a usual one, with the time at its end. */
export type BubbleShape = {
  /** Styles of the kind begin here. */
  className?: string;
  /** There is none: the content stands on the background of the chat. */
  isCustomShape?: boolean;
  /** The content fills it up to its edges, and needs neither the sender's name nor, without a text, a background. */
  isMedia?: boolean;
  /** It writes below its picture, as a text would. */
  hasCaption?: boolean;
  /** Without a text, it has no corner from which a tail could go on. */
  hasNoAppendix?: boolean | 'unless-forwarded';
  /** Without a text, the content itself has a place for the time, which else stands below. */
  hasMetaInside?: boolean;
  /** Where the time stands whether there is a text or not: after everything, or nowhere. */
  metaPosition?: 'standalone' | 'none';
};

/** One kind of what a message can hold beside its text. */
export type ContentKind = {
  /** Anything but a falsy value says that it is there. */
  isIn: (content: AppMessageContent, entry: ContentEntry) => unknown;
  Component: Component<ContentProps>;
  shape?: BubbleShape | ((message: AppMessage) => BubbleShape);
  /** In px, known before anything is loaded. The bubble becomes as wide, unless its text needs more. */
  measureWidth?: (place: ContentPlace) => number;
  isBelowText?: boolean;
  /** It shows the text itself, in its own way. */
  withText?: boolean;
};
