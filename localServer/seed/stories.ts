import type { Messenger } from '../messenger';
import { Api } from '../schema';
import { userKey } from '../world/peers';
import type { GroupRow, StoryRow, UserRow } from '../world/types';
import type { Attachments } from './attachments';
import type { People } from './people';

const DAY = 86400;

export function seedStories(server: Messenger, people: People, media: Attachments, news: GroupRow): void {
  const { ada, ben, clara, hana, lena, nora } = people;
  const [first, second, third, fourth] = media.photos;
  const { bots: _bots, ...humans } = people;
  const readers = Object.values(humans).flat();
  addStory(server, ada, { media: first, caption: 'Up early', views: viewsBy(server, readers.slice(1)) });
  addStory(server, ben, { media: second, caption: 'Fog again' });
  addStory(server, ben, { media: media.video });
  addStory(server, clara, { media: third, isSkipped: true });
  addStory(server, hana, {
    media: fourth,
    areas: [
      new Api.MediaAreaSuggestedReaction({
        coordinates: new Api.MediaAreaCoordinates({ x: 50, y: 70, w: 20, h: 12, rotation: -8 }),
        reaction: new Api.ReactionEmoji({ emoticon: '❤' }),
      }),
      new Api.MediaAreaGeoPoint({
        coordinates: new Api.MediaAreaCoordinates({ x: 50, y: 20, w: 40, h: 8, rotation: 0 }),
        geo: new Api.GeoPoint({ lat: 59.9, long: 10.75, accessHash: 1n }),
      }),
      new Api.MediaAreaVenue({
        coordinates: new Api.MediaAreaCoordinates({ x: 30, y: 40, w: 40, h: 8, rotation: 4 }),
        geo: media.place.geo,
        title: media.place.title,
        address: media.place.address,
        provider: media.place.provider,
        venueId: media.place.venueId,
        venueType: media.place.venueType,
      }),
      new Api.MediaAreaChannelPost({
        coordinates: new Api.MediaAreaCoordinates({ x: 50, y: 88, w: 60, h: 12, rotation: 0 }),
        channelId: news.id,
        msgId: 5,
      }),
    ],
  });
  addStory(server, lena, {
    media: second,
    forward: new Api.StoryFwdHeader({ from: new Api.PeerUser({ userId: ben.id }), storyId: 2 }),
  });
  addStory(server, nora, { media: first, isPinned: true });
  const { document, altDocument = media.gif.document } = media.video;
  addStory(server, nora, { media: new Api.MessageMediaDocument({ document, altDocument }) });
}

function addStory(
  { world }: Messenger,
  { id: userId }: UserRow,
  values: Partial<StoryRow> & Pick<StoryRow, 'media'>,
): void {
  const id = world.nextNumber('story');
  const date = world.now() - id * 1800;
  world.stories.set(`${userKey(userId)}/${id}`, {
    id,
    peer: userKey(userId),
    date,
    expireDate: date + DAY,
    privacy: [new Api.PrivacyValueAllowAll()],
    views: new Map(),
    ...values,
  });
}

function viewsBy({ world }: Messenger, readers: UserRow[]): StoryRow['views'] {
  return new Map(
    readers.map(({ id }, i) => [
      id,
      { date: world.now() - i * 60, reaction: i % 4 ? undefined : new Api.ReactionEmoji({ emoticon: '❤' }) },
    ]),
  );
}
