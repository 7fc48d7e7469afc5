/*
 * Turns the text and media of a protocol message into the content record that the app works with.
 * toAppMessageContent asks toAppMediaContent for the media part, then adds the text where the
 * media doesn't rule it out. toAppMediaContent picks a builder by the class of the media and
 * answers undefined when there is nothing to show, in which case the message keeps just its text.
 * Of the builders here, toAppWebPage also has a side effect: it writes a story attached to the
 * page to the local database.
 */
import type {
  AppContact,
  AppExtendedMediaPreview,
  AppGame,
  AppGeoPoint,
  AppGiveaway,
  AppGiveawayResults,
  AppInvoice,
  AppLocation,
  AppMessageContent,
  AppPoll,
  AppPollResults,
  AppStoryData,
  AppWebDocument,
  AppWebPage,
} from '../../../../shared/types';
import { Api } from '../../../kordex';
import { bytesToText } from '../../bytes';
import { addStoryToLocalDb } from '../../localDb';
import { peerIdOf, peerIdOfPeer } from '../../peerIds';
import { toAppFormattedText, toAppMessageEntity } from '../formattedText';
import {
  toAppAudio,
  toAppDocument,
  toAppPhoto,
  toAppSticker,
  toAppStrippedThumbnail,
  toAppVideo,
  toAppVoice,
} from '../media';
import { toAppName } from '../names';

type WithContent = {
  message?: string;
  media?: Api.TypeMessageMedia;
  entities?: Api.TypeMessageEntity[];
};

export function toAppMessageContent({ message, media, entities }: WithContent): AppMessageContent {
  // Media that gives no content leaves an empty object, so the text below can still be added to
  // it.
  const content = (media && toAppMediaContent(media)) ?? {};

  // Text that comes with a sticker, a poll, a contact or a round video is dropped. The chain stops
  // at the first value that isn't null or undefined: for a video whose isRound is false it ends in
  // false, so the caption is kept.
  const hasOwnText = content.sticker ?? content.poll ?? content.contact ?? content.video?.isRound;
  if (message && !hasOwnText && !(media instanceof Api.MessageMediaUnsupported)) {
    content.text = toAppFormattedText(message, entities);
  }
  return content;
}

export function toAppMediaContent(media: Api.TypeMessageMedia): AppMessageContent | undefined {
  // Media with a timer yields nothing, whatever its kind, while a ttlSeconds of 0 or undefined
  // counts as no timer. The key is looked up first because not all classes of the union declare
  // it.
  if ('ttlSeconds' in media && media.ttlSeconds) return undefined;

  // Extended media that arrived in full replaces the invoice around it: the recursion builds the
  // inner media as if it had been sent directly, timer check included. An invoice that holds just
  // a preview doesn't match here and goes on to toAppInvoice.
  if (media instanceof Api.MessageMediaInvoice && media.extendedMedia instanceof Api.MessageExtendedMedia) {
    return toAppMediaContent(media.extendedMedia.media);
  }
  if (media instanceof Api.MessageMediaPhoto) {
    const photo = toAppPhoto(media.photo, media.spoiler);
    // When the builder gives no photo, the whole result is undefined rather than a record with an
    // empty photo field.
    return photo && { photo };
  }
  if (media instanceof Api.MessageMediaDocument) return toDocumentContent(media);
  if (media instanceof Api.MessageMediaContact) return { contact: toAppContact(media) };
  if (media instanceof Api.MessageMediaPoll) return { poll: toAppPoll(media.poll, media.results) };
  if (media instanceof Api.MessageMediaWebPage) {
    const webPage = toAppWebPage(media);
    return webPage && { webPage };
  }
  if (media instanceof Api.MessageMediaInvoice) return { invoice: toAppInvoice(media) };

  // Undefined here means either that the media is no location or that its point is empty. An empty
  // point then matches none of the tests below and ends as undefined too.
  const location = toAppLocation(media);
  if (location) return { location };

  if (media instanceof Api.MessageMediaGame) return { game: toAppGame(media.game) };
  if (media instanceof Api.MessageMediaStory) return { storyData: toAppStoryData(media) };
  if (media instanceof Api.MessageMediaGiveaway) return { giveaway: toAppGiveaway(media) };
  if (media instanceof Api.MessageMediaGiveawayResults) return { giveawayResults: toAppGiveawayResults(media) };
  return undefined;
}

function toDocumentContent({
  document,
  altDocument,
  noPremium,
  spoiler,
}: Api.MessageMediaDocument): AppMessageContent | undefined {
  if (!(document instanceof Api.Document)) return undefined;

  // The first builder that accepts the document wins, so the order matters. A sticker with a video
  // mime type, for instance, could come out as a video if that test ran first. The plain document
  // at the end takes whatever the others turned down.
  const sticker = toAppSticker(document, noPremium);
  if (sticker) return { sticker };

  const video = toVideoOfVideoType(document, spoiler);
  if (video) {
    // The alternative is looked at only beside a main video, and the key is left out when the
    // alternative isn't a video itself.
    const altVideo = altDocument && toVideoOfVideoType(altDocument, spoiler);
    return altVideo ? { video, altVideo } : { video };
  }

  const audio = toAppAudio(document);
  if (audio) return { audio };

  const voice = toAppVoice(document);
  if (voice) return { voice };

  return { document: toAppDocument(document) };
}

function toVideoOfVideoType(document: Api.TypeDocument, isSpoiler?: boolean) {
  const isVideo = document instanceof Api.Document && document.mimeType.startsWith('video');
  return isVideo ? toAppVideo(document, isSpoiler) : undefined;
}

function toAppContact({ firstName, lastName, phoneNumber, userId }: Api.MessageMediaContact): AppContact {
  return {
    firstName: toAppName(firstName),
    lastName: toAppName(lastName),
    phoneNumber,
    userId: peerIdOf(userId, 'user'),
  };
}

export function toAppPoll(poll: Api.Poll, results: Api.PollResults): AppPoll {
  return {
    id: poll.id.toString(),
    summary: {
      isPublic: poll.publicVoters,
      closed: poll.closed,
      multipleChoice: poll.multipleChoice,
      quiz: poll.quiz,
      question: poll.question,
      closePeriod: poll.closePeriod,
      closeDate: poll.closeDate,
      answers: poll.answers.map(({ text, option }) => ({ text, option: bytesToText(option) })),
    },
    results: toAppPollResults(results),
  };
}

/**
 * Also usable without the poll itself. Lists that the server left out stay undefined instead of
 * becoming empty, so a caller can tell missing results from results with no entries.
 */
export function toAppPollResults(results: Api.PollResults): AppPollResults {
  return {
    isMin: results.min,
    totalVoters: results.totalVoters,
    recentVoterIds: results.recentVoters?.map(peerIdOfPeer),
    results: results.results?.map(({ chosen, correct, option, voters }) => ({
      isChosen: chosen,
      isCorrect: correct,
      option: bytesToText(option),
      votersCount: voters,
    })),
    solution: results.solution,
    ...(results.solutionEntities && { solutionEntities: results.solutionEntities.map(toAppMessageEntity) }),
  };
}

export function toAppWebPage({ webpage: page }: Api.MessageMediaWebPage): AppWebPage | undefined {
  // A page that has no content, such as an empty or pending one, gives undefined, and the message
  // is then built without a webPage.
  if (!(page instanceof Api.WebPage)) return undefined;

  const { photo, document } = page;
  const isVideo = document instanceof Api.Document && document.mimeType.startsWith('video/');
  const video = isVideo ? toAppVideo(document) : undefined;

  const storyAttribute = page.attributes?.find((attribute) => attribute instanceof Api.WebPageAttributeStory);
  const story = storyAttribute && { id: storyAttribute.id, peerId: peerIdOfPeer(storyAttribute.peer) };
  // The returned record holds just the id and the peer of the story. The story itself, if the
  // attribute carries it, goes to the local database under the same peer id, so both must be
  // derived from the same peer.
  if (storyAttribute?.story) addStoryToLocalDb(storyAttribute.story, peerIdOfPeer(storyAttribute.peer));

  // A document shows up either as video or as document, not as both: the document field is filled
  // only when no video was built from it.
  return {
    id: Number(page.id),
    url: page.url,
    displayUrl: page.displayUrl,
    type: page.type,
    siteName: page.siteName,
    title: page.title,
    description: page.description,
    duration: page.duration,
    photo: toAppPhoto(photo),
    video,
    document: document && !video ? toAppDocument(document) : undefined,
    story,
  };
}

/**
 * Reached only for invoices whose extended media wasn't unwrapped by toAppMediaContent, so what is
 * left to describe is a preview or nothing.
 */
function toAppInvoice(media: Api.MessageMediaInvoice): AppInvoice {
  const { extendedMedia } = media;
  return {
    title: media.title,
    text: media.description,
    photo: toAppWebDocument(media.photo),
    receiptMsgId: media.receiptMsgId,
    amount: Number(media.totalAmount),
    currency: media.currency,
    isTest: media.test,
    extendedMedia:
      extendedMedia instanceof Api.MessageExtendedMediaPreview ? toAppExtendedMediaPreview(extendedMedia) : undefined,
  };
}

/**
 * The thumbnail builder takes a list of sizes, hence the array around the single thumb. Without a
 * thumb the field stays undefined.
 */
export function toAppExtendedMediaPreview(preview: Api.MessageExtendedMediaPreview): AppExtendedMediaPreview {
  return {
    width: preview.w,
    height: preview.h,
    duration: preview.videoDuration,
    thumbnail: preview.thumb && toAppStrippedThumbnail([preview.thumb]),
  };
}

/**
 * Returns `undefined` for a file that the server doesn't pass on: loading it from its own
 * host would tell that host who reads the message.
 */
export function toAppWebDocument(document: Api.TypeWebDocument | undefined): AppWebDocument | undefined {
  if (!(document instanceof Api.WebDocument)) return undefined;

  // The size in pixels comes from an attribute that may be missing, and dimensions is then
  // undefined.
  const imageSize = document.attributes.find((attribute) => attribute instanceof Api.DocumentAttributeImageSize);
  return {
    url: document.url,
    accessHash: document.accessHash.toString(),
    size: document.size,
    mimeType: document.mimeType,
    dimensions: imageSize && { width: imageSize.w, height: imageSize.h },
  };
}

function toAppLocation(media: Api.TypeMessageMedia): AppLocation | undefined {
  const isLocation =
    media instanceof Api.MessageMediaGeo ||
    media instanceof Api.MessageMediaVenue ||
    media instanceof Api.MessageMediaGeoLive;
  // The flag also narrows the type, which is what makes media.geo readable here. All three kinds
  // need a real point, so an empty one gives no location whatever else the media holds.
  const geo = isLocation ? toAppGeoPoint(media.geo) : undefined;
  if (!isLocation || !geo) return undefined;

  if (media instanceof Api.MessageMediaVenue) {
    const { title, provider, address, venueId, venueType } = media;
    return { type: 'venue', geo, title, provider, address, venueId, venueType };
  }
  if (media instanceof Api.MessageMediaGeoLive) {
    return { type: 'geoLive', geo, period: media.period, heading: media.heading };
  }
  return { type: 'geo', geo };
}

/**
 * The access hash is a bigint on the wire and leaves as a string, which JSON can carry;
 * JSON.stringify throws on a bigint.
 */
export function toAppGeoPoint(point: Api.TypeGeoPoint): AppGeoPoint | undefined {
  if (!(point instanceof Api.GeoPoint)) return undefined;
  const { long, lat, accessHash, accuracyRadius } = point;
  return { long, lat, accessHash: accessHash.toString(), accuracyRadius };
}

function toAppGame({ id, accessHash, shortName, title, description, photo, document }: Api.Game): AppGame {
  return {
    id: id.toString(),
    accessHash: accessHash.toString(),
    shortName,
    title,
    description,
    photo: toAppPhoto(photo),
    document: document && toAppDocument(document),
  };
}

/**
 * isMention is present only when true, so its absence means that the story was shared without a
 * mention.
 */
function toAppStoryData({ id, peer, viaMention }: Api.MessageMediaStory): AppStoryData {
  return { id, peerId: peerIdOfPeer(peer), ...(viaMention && { isMention: true }) };
}

/**
 * The server sends bare channel ids. peerIdOf adds the kind, so that 5 becomes "-1005" and can't
 * be mixed up with user 5.
 */
function toAppGiveaway(media: Api.MessageMediaGiveaway): AppGiveaway {
  return {
    channelIds: media.channels.map((id) => peerIdOf(id, 'channel')),
    months: media.months,
    quantity: media.quantity,
    untilDate: media.untilDate,
    countries: media.countries,
    isOnlyForNewSubscribers: media.onlyNewSubscribers,
    prizeDescription: media.prizeDescription,
  };
}

/**
 * winnersCount is taken as the server gives it, not counted from winnerIds, so the two needn't
 * agree.
 */
function toAppGiveawayResults(media: Api.MessageMediaGiveawayResults): AppGiveawayResults {
  return {
    months: media.months,
    untilDate: media.untilDate,
    isOnlyForNewSubscribers: media.onlyNewSubscribers,
    launchMessageId: media.launchMsgId,
    channelId: peerIdOf(media.channelId, 'channel'),
    unclaimedCount: media.unclaimedCount,
    additionalPeersCount: media.additionalPeersCount,
    isRefunded: media.refunded,
    prizeDescription: media.prizeDescription,
    winnerIds: media.winners.map((id) => peerIdOf(id, 'user')),
    winnersCount: media.winnersCount,
  };
}
