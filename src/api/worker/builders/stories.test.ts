/*
 * Checks how protocol stories, their clickable areas and their viewers become plain records for
 * the page. The first three tests go through `toAppStory`, which drops what the page can't use,
 * and the last one goes through `toAppStoryView`, which gives `undefined` for a view that can't be
 * shown. The photo and the coordinates below are shared by several tests, so none of them may
 * change these objects.
 */
import { expect, test } from 'vitest';
import { makeProtocolPhoto } from '../../../../test/protocolObjects';
import { Api } from '../../kordex';
import { toAppStory, toAppStoryView } from './stories';

const coordinates = new Api.MediaAreaCoordinates({ x: 50, y: 50, w: 10, h: 5, rotation: 45 });
const media = new Api.MessageMediaPhoto({ photo: makeProtocolPhoto() });

test('a story has a deleted, a skipped and a full form', () => {
  expect(toAppStory('7', new Api.StoryItemDeleted({ id: 1 }))).toEqual({ id: 1, peerId: '7', isDeleted: true });
  expect(toAppStory('7', new Api.StoryItemSkipped({ id: 1, date: 2, expireDate: 3, closeFriends: true }))).toEqual({
    id: 1,
    peerId: '7',
    date: 2,
    expireDate: 3,
    isForCloseFriends: true,
  });
  // Unlike `toEqual`, the strict comparison fails on a key whose value is `undefined`. So this
  // also proves that flags which aren't set leave no key behind.
  expect(toAppStory('7', new Api.StoryItem({ id: 1, date: 2, expireDate: 3, media, pinned: true }))).toStrictEqual({
    id: 1,
    peerId: '7',
    date: 2,
    expireDate: 3,
    content: { photo: expect.objectContaining({ id: '55' }) },
    isPinned: true,
  });
});

test('bot commands in a story are no links', () => {
  // In '/help #tips' the command covers characters 0 to 4 and the hashtag 6 to 10. The text itself
  // stays whole, so the offset 6 is still right after the command's entity is gone.
  const entities = [
    new Api.MessageEntityBotCommand({ offset: 0, length: 5 }),
    new Api.MessageEntityHashtag({ offset: 6, length: 5 }),
  ];
  const story = toAppStory('7', new Api.StoryItem({ media, caption: '/help #tips', entities }));
  expect(story.content?.text?.entities).toEqual([{ type: 'MessageEntityHashtag', offset: 6, length: 5 }]);
});

test('areas that lead nowhere are left out', () => {
  // The empty geo point and the empty reaction have no target and disappear. The other two areas
  // keep their order.
  const mediaAreas = [
    new Api.MediaAreaGeoPoint({ coordinates, geo: new Api.GeoPointEmpty() }),
    new Api.MediaAreaChannelPost({ coordinates, channelId: 1234567890n, msgId: 4 }),
    new Api.MediaAreaSuggestedReaction({ coordinates, reaction: new Api.ReactionEmpty() }),
    new Api.MediaAreaSuggestedReaction({
      coordinates,
      reaction: new Api.ReactionEmoji({ emoticon: '🦆' }),
      dark: true,
    }),
  ];
  const place = { x: 50, y: 50, width: 10, height: 5, rotation: 45 };
  // A channel ID gets the prefix -100, so 1234567890 becomes '-1001234567890'.
  expect(toAppStory('7', new Api.StoryItem({ media, mediaAreas })).mediaAreas).toEqual([
    { type: 'channelPost', coordinates: place, channelId: '-1001234567890', messageId: 4 },
    { type: 'suggestedReaction', coordinates: place, reaction: { emoticon: '🦆' }, isDark: true },
  ]);
});

test('viewers are people, forwards and reposts that can still be seen', () => {
  const peerId = new Api.PeerChat({ chatId: 5n });
  const story = new Api.StoryItem({ id: 3, date: 2, media });
  const views = [
    new Api.StoryView({ userId: 7n, date: 1, blockedMyStoriesFrom: true }),
    new Api.StoryViewPublicForward({ message: new Api.Message({ id: 4, date: 2, peerId, message: '' }) }),
    new Api.StoryViewPublicForward({ message: new Api.MessageEmpty({ id: 4 }) }),
    new Api.StoryViewPublicRepost({ peerId, story }),
    new Api.StoryViewPublicRepost({ peerId, story: new Api.StoryItemDeleted({ id: 3 }) }),
  ];
  // The results stay in line with the input, and a caller has to drop the `undefined` ones itself.
  // The first viewer is blocked from stories only, so `isUserBlocked` remains false.
  expect(views.map(toAppStoryView)).toEqual([
    { type: 'user', peerId: '7', date: 1, areStoriesBlocked: true, isUserBlocked: false },
    expect.objectContaining({ type: 'forward', peerId: '-5', messageId: 4, date: 2, isUserBlocked: false }),
    undefined,
    expect.objectContaining({ type: 'repost', peerId: '-5', storyId: 3, date: 2 }),
    undefined,
  ]);
});
