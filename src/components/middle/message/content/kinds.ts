/*
 * Maps the content of a message to the component that draws it, along with the shape of the
 * message around it and, for some kinds, its width. `findContentKind` walks through the table from
 * top to bottom and stops at the first match. Several conditions overlap on purpose, so the
 * position of an entry is part of its meaning: narrow cases stand above the broad ones that would
 * also match them.
 */
import { isEmojiOnlyMessage } from '../../../../global/helpers';
import Album from './album/Album';
import { measureAlbum } from './album/albumLayout';
import AudioContent from './audio/AudioContent';
import Contact from './contact/Contact';
import type { ContentEntry, ContentKind } from './contentKind';
import DocumentContent from './document/DocumentContent';
import EmojiContent from './emoji/EmojiContent';
import { getEmojiShape } from './emoji/emojiShape';
import Game from './game/Game';
import Giveaway from './giveaway/Giveaway';
import Invoice from './invoice/Invoice';
import InvoiceMediaPreview, { measureLockedMedia } from './invoice/InvoiceMediaPreview';
import Location, { MAP_WIDTH } from './location/Location';
import { getLocationShape } from './location/locationShape';
import { measureMedia } from './mediaProps';
import MessagePhoneCall from './phoneCall/MessagePhoneCall';
import PhotoContent from './photo/PhotoContent';
import Poll from './poll/Poll';
import RoundVideo from './roundVideo/RoundVideo';
import Sticker from './sticker/Sticker';
import StoryContent, { STORY_WIDTH } from './story/StoryContent';
import StoryMention from './story/StoryMention';
import SummaryContent from './summary/SummaryContent';
import VideoContent from './video/VideoContent';
import WebPageContent from './webPage/WebPageContent';

const PHOTO_SHAPE = { isMedia: true };
const VIDEO_SHAPE = { isMedia: true, hasNoAppendix: true };

/** The kinds of content that messages can have besides text. The first one whose `isIn` matches is shown. */
const KINDS = Object.values<ContentKind>({
  album: {
    // Tests the entry and not the content. It has to come first, because the message of an album
    // also has a photo or a video of its own and would match those kinds.
    isIn: (_, { album }) => album,
    Component: Album,
    // The photo or video of the entry's own message decides the shape for the whole album.
    shape: ({ content }) => (content.photo ? PHOTO_SHAPE : VIDEO_SHAPE),
    measureWidth: measureAlbum,
  },
  photo: { isIn: ({ photo }) => photo, Component: PhotoContent, shape: PHOTO_SHAPE, measureWidth: measureMedia },
  video: {
    // Leaves round videos to the next kind, which accepts whatever video gets that far.
    isIn: ({ video }) => video && !video.isRound,
    Component: VideoContent,
    shape: VIDEO_SHAPE,
    measureWidth: measureMedia,
  },
  roundVideo: { isIn: ({ video }) => video, Component: RoundVideo, shape: { className: 'round', isCustomShape: true } },
  document: {
    isIn: ({ document }) => document,
    Component: DocumentContent,
    shape: { className: 'document', hasMetaInside: true },
  },
  audio: {
    isIn: ({ audio }) => audio,
    Component: AudioContent,
    shape: { className: 'audio', hasMetaInside: true },
  },
  voice: {
    // Uses the same component as `audio`; only the class name differs.
    isIn: ({ voice }) => voice,
    Component: AudioContent,
    shape: { className: 'voice', hasMetaInside: true },
  },
  sticker: {
    isIn: ({ sticker }) => sticker,
    Component: Sticker,
    shape: { className: 'sticker', isCustomShape: true },
  },
  emoji: {
    // A count of 0 or none ends the test before the helper is called. The emoji are the text of
    // the message itself, unlike the content of the other kinds.
    isIn: (_, { message }) => message.emojiOnlyCount && isEmojiOnlyMessage(message),
    Component: EmojiContent,
    shape: getEmojiShape,
    withText: true,
  },
  poll: { isIn: ({ poll }) => poll, Component: Poll, shape: { className: 'poll' } },
  location: {
    isIn: ({ location }) => location,
    Component: Location,
    shape: getLocationShape,
    // The map has the same width for every location, so the message needn't be measured.
    measureWidth: () => MAP_WIDTH,
  },
  contact: { isIn: ({ contact }) => contact, Component: Contact, shape: { className: 'contact', hasMetaInside: true } },
  game: { isIn: ({ game }) => game, Component: Game, shape: { className: 'game' } },
  lockedMedia: {
    // Has to stand above `invoice`, which matches every invoice and would show the plain one for
    // locked media too.
    isIn: ({ invoice }) => invoice?.extendedMedia,
    Component: InvoiceMediaPreview,
    shape: VIDEO_SHAPE,
    // Takes the width after the minimum side has been applied, the same one the preview uses.
    measureWidth: (place) => measureLockedMedia(place).width,
  },
  invoice: {
    isIn: ({ invoice }) => invoice,
    Component: Invoice,
    shape: { className: 'invoice', hasMetaInside: true },
  },
  giveaway: {
    isIn: ({ giveaway, giveawayResults }) => giveaway ?? giveawayResults,
    Component: Giveaway,
    shape: { className: 'giveaway' },
  },
  phoneCall: {
    // Other actions don't match here and go on to the kinds below.
    isIn: ({ action }) => action?.phoneCall,
    Component: MessagePhoneCall,
    shape: { className: 'phone-call', metaPosition: 'none' },
  },
  storyMention: {
    // Mentions are stories as well, so this test must run before the one for `story`.
    isIn: ({ storyData }) => storyData?.isMention,
    Component: StoryMention,
    shape: { className: 'story-mention', isCustomShape: true, metaPosition: 'none' },
  },
  story: {
    isIn: ({ storyData }) => storyData,
    Component: StoryContent,
    shape: { className: 'story', ...VIDEO_SHAPE },
    measureWidth: () => STORY_WIDTH,
  },
  webPage: {
    // Comes after all specific kinds, so a message with a web page and, say, a poll is shown as
    // the poll.
    isIn: ({ webPage }) => webPage,
    Component: WebPageContent,
    shape: { className: 'web-page', metaPosition: 'standalone' },
    isBelowText: true,
  },
  /** All content that has no component of its own. */
  summary: {
    // The text is taken out before the test, so a message with nothing but text doesn't match. Any
    // other truthy field does, which is why this entry must remain the last.
    isIn: ({ text, ...others }) => Object.values(others).some(Boolean),
    Component: SummaryContent,
    shape: { hasMetaInside: true },
  },
});

/**
 * Returns undefined for a message that has only text. The search relies on `Object.values` keeping
 * the order in which the keys are written above.
 */
export function findContentKind(entry: ContentEntry) {
  return KINDS.find(({ isIn }) => isIn(entry.message.content, entry));
}
