/*
 * Converts stories and what belongs to them from protocol objects into plain records for the page.
 * `toAppStory` is the centre: it hands counters, areas and the forward header to the helpers
 * below, and `toAppStoryView` calls it again for a story that was reposted. Helpers return
 * `undefined` for what has no usable content, and `toAppStory` removes such entries from its
 * lists. Nothing here keeps state, so the order of calls doesn't matter.
 */
import { dropFalsy, omitAbsentFields } from '../../../shared/collections';
import type {
  AppFullStory,
  AppMediaArea,
  AppMediaAreaCoordinates,
  AppStealthMode,
  AppStory,
  AppStoryForwardInfo,
  AppStoryView,
  AppStoryViews,
} from '../../../shared/types';
import { Api } from '../../kordex';
import { peerIdOf, peerIdOfPeer } from '../peerIds';
import { toAppFormattedText } from './formattedText';
import { toAppGeoPoint, toAppMediaContent } from './messages/messageContent';
import { messageRecordOf } from './messages/messages';
import { toAppName } from './names';
import { toAppPrivacyRules } from './privacy';
import { toAppReaction, toAppReactionCount } from './reactions';

/**
 * A caller that holds a full story gets the full record without a check. `toAppStoryView` needs
 * this to read the date of a repost.
 */
export function toAppStory(peerId: string, story: Api.StoryItem): AppFullStory;
export function toAppStory(peerId: string, story: Api.TypeStoryItem): AppStory;
export function toAppStory(peerId: string, story: Api.TypeStoryItem): AppStory {
  const { id } = story;
  // This case has to come first, since a deleted story has no dates to read below.
  if (story instanceof Api.StoryItemDeleted) return { id, peerId, isDeleted: true };

  const { date, expireDate } = story;
  if (story instanceof Api.StoryItemSkipped) {
    return { id, peerId, ...(story.closeFriends && { isForCloseFriends: true }), date, expireDate };
  }

  const { caption, entities, fwdFrom, media, mediaAreas, privacy, sentReaction, views } = story;
  // A flag that is false becomes `undefined` here and its key is then omitted, so in the result a
  // flag is either true or absent. An empty caption gives no `text` at all, even if there are
  // entities.
  return omitAbsentFields<AppFullStory>({
    id,
    peerId,
    date,
    expireDate,
    content: {
      ...toAppMediaContent(media),
      ...(caption && { text: toAppFormattedText(caption, entities?.filter(isOfUse)) }),
    },
    isPublic: story.public || undefined,
    isEdited: story.edited || undefined,
    isPinned: story.pinned || undefined,
    isForContacts: story.contacts || undefined,
    isForSelectedContacts: story.selectedContacts || undefined,
    isForCloseFriends: story.closeFriends || undefined,
    noForwards: story.noForwards || undefined,
    views: views && toAppStoryViews(views),
    isOut: story.out || undefined,
    visibility: privacy && toAppPrivacyRules(privacy),
    mediaAreas: mediaAreas && dropFalsy(mediaAreas.map(toAppMediaArea)),
    sentReaction: sentReaction && toAppReaction(sentReaction),
    forwardInfo: fwdFrom && toAppStoryForwardInfo(fwdFrom),
  });
}

/** Bot commands in stories are no links: a click would send the command to the author. */
function isOfUse(entity: Api.TypeMessageEntity) {
  // Only the entity goes, while the caption keeps its characters. That is why the offsets of the
  // other entities need no correction.
  return !(entity instanceof Api.MessageEntityBotCommand);
}

function toAppStoryViews(views: Api.StoryViews): AppStoryViews {
  const { viewsCount, forwardsCount, reactionsCount, reactions, recentViewers } = views;
  // A missing list leaves its key out, but an empty list stays an empty list, so the page can tell
  // the two apart.
  return {
    viewsCount,
    forwardsCount,
    reactionsCount,
    ...(reactions && { reactions: dropFalsy(reactions.map(toAppReactionCount)) }),
    ...(recentViewers && { recentViewerIds: recentViewers.map((id) => peerIdOf(id, 'user')) }),
  };
}

/**
 * The result is `undefined` for a forward without a usable message and for a repost whose story
 * isn't complete. Callers have to expect gaps when they map over a list.
 */
export function toAppStoryView(view: Api.TypeStoryView): AppStoryView | undefined {
  // Blocking the user includes blocking the stories, but not the reverse: with
  // `blockedMyStoriesFrom` alone, the result is true for stories and false for the user.
  const blocking = {
    areStoriesBlocked: Boolean(view.blocked || view.blockedMyStoriesFrom),
    isUserBlocked: Boolean(view.blocked),
  };

  if (view instanceof Api.StoryView) {
    const reaction = view.reaction && toAppReaction(view.reaction);
    return {
      type: 'user',
      peerId: peerIdOf(view.userId, 'user'),
      date: view.date,
      ...(reaction && { reaction }),
      ...blocking,
    };
  }
  if (view instanceof Api.StoryViewPublicForward) {
    // An empty message has no record, and the `&&` below then passes the `undefined` on as the
    // result.
    const message = messageRecordOf(view.message);
    return (
      message && {
        type: 'forward',
        peerId: message.chatId,
        messageId: message.id,
        message,
        date: message.date,
        ...blocking,
      }
    );
  }
  // The second check excludes reposts that were deleted or skipped. It also narrows the type, so
  // that the full form of `toAppStory` applies.
  if (view instanceof Api.StoryViewPublicRepost && view.story instanceof Api.StoryItem) {
    // The ID belongs to the peer that reposted, not to the author of the original.
    const story = toAppStory(peerIdOfPeer(view.peerId), view.story);
    return { type: 'repost', peerId: story.peerId, storyId: story.id, date: story.date, story, ...blocking };
  }
  return undefined;
}

function toAppMediaArea(area: Api.TypeMediaArea): AppMediaArea | undefined {
  const coordinates = toAppMediaAreaCoordinates(area.coordinates);

  if (area instanceof Api.MediaAreaVenue || area instanceof Api.MediaAreaGeoPoint) {
    const geo = toAppGeoPoint(area.geo);
    // Without a position, a venue is dropped as well, even if it has a title.
    if (!geo) return undefined;
    return area instanceof Api.MediaAreaVenue
      ? { type: 'venue', coordinates, geo, title: area.title }
      : { type: 'geoPoint', coordinates, geo };
  }
  if (area instanceof Api.MediaAreaSuggestedReaction) {
    const reaction = toAppReaction(area.reaction);
    return (
      reaction && {
        type: 'suggestedReaction',
        coordinates,
        reaction,
        ...(area.dark && { isDark: true }),
        ...(area.flipped && { isFlipped: true }),
      }
    );
  }
  // A kind of area that isn't handled above ends as `undefined`, and `toAppStory` leaves it out.
  return area instanceof Api.MediaAreaChannelPost
    ? { type: 'channelPost', coordinates, channelId: peerIdOf(area.channelId, 'channel'), messageId: area.msgId }
    : undefined;
}

function toAppMediaAreaCoordinates({ x, y, w, h, rotation }: Api.MediaAreaCoordinates): AppMediaAreaCoordinates {
  return { x, y, width: w, height: h, rotation };
}

function toAppStoryForwardInfo({ modified, from, fromName, storyId }: Api.StoryFwdHeader): AppStoryForwardInfo {
  // A forward header may lack the peer and carry only a name, so `fromPeerId` can be `undefined`.
  return { storyId, fromPeerId: from && peerIdOfPeer(from), fromName: toAppName(fromName), isModified: modified };
}

export function toAppStealthMode({ activeUntilDate, cooldownUntilDate }: Api.StoriesStealthMode): AppStealthMode {
  return { activeUntil: activeUntilDate, cooldownUntil: cooldownUntilDate };
}
