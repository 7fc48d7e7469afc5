/*
 * Fills the world with stories and with messages that point to them. Stories are added at once, so
 * their ids are known when later stories repost them and when messages share them, whereas
 * messages given to the timeline wait until it is played. The order of the calls matters twice: a
 * story must exist before something refers to it, and each call of tell moves a shared clock
 * forward.
 */
import { previewOf } from '../methods/messages/linkPreviews';
import { Api } from '../schema';
import { greetingOf } from '../world/chattyContact';
import { toPeer, userKey } from '../world/peers';
import { place } from '../world/posting';
import { addStory } from '../world/stories';
import type { GroupRow, StoryRow, UserRow } from '../world/types';
import { planLines } from './chats/talk';
import { DAY, HOUR, MINUTE, type Setting } from './setting';

const LONG_CAPTION =
  'Everybody said that the path ends at the old mill. It does not. Behind the second gate it goes on along the water, ' +
  'past the boat that nobody wants, up the hill and down again, and then there is a bench. I sat there for an hour and ' +
  'saw two herons, one fox and no people. I shall not say where the gate is. Ask me, and bring a sandwich.';

/** Stories of every kind and for every audience. Many people have seen Ada's. */
export function planStories(setting: Setting, news: GroupRow): void {
  const { server, people, media, timeline, now } = setting;
  const { world } = server;
  const { ada, ben, clara, dev, echo, farah, hana, ivo, lena, nora, neighbours } = people;
  const { upright, evening, tide, damagedUpright } = media;
  const [otto] = neighbours;
  otto.usernames = [{ name: 'otto_at_sea', isActive: true, isEditable: true }];
  let hoursAgo = 23;
  // Each call puts the next story 1.2 hours later, the first 21.8 hours ago. The sixteen calls
  // below end 3.8 hours ago, and a twentieth would land in the future. The values come last, so a
  // date given by the caller wins, though the clock still moves on.
  const tell = (user: UserRow, values: Partial<StoryRow> & Pick<StoryRow, 'media'>) => {
    hoursAgo -= 1.2;
    return addStory(world, userKey(user.id), { date: Math.round(now - hoursAgo * HOUR), ...values });
  };

  for (const [i, caption] of ['First frost', 'Everybody came', 'The new door'].entries()) {
    // Six, five and four days ago; only the last of the three is pinned.
    const date = now - (6 - i) * DAY;
    tell(ada, { media: upright[i + 3], caption, date, isPinned: i === 2, views: viewsBy([ben, clara], date) });
  }
  const early = tell(ada, { media: upright[0], caption: 'Up early' });
  // Set afterwards, because the times of the views start from the date that tell has chosen.
  early.views = viewsBy([ben, clara, echo, farah, hana, ivo, lena, nora, ...neighbours], early.date);
  const forTwo = [new Api.PrivacyValueAllowUsers({ users: [clara.id, hana.id] })];
  tell(ada, { media: upright[4], caption: 'Only for the two of you', privacy: forTwo });

  const fog = tell(ben, { media: upright[1], caption: LONG_CAPTION });
  tell(ben, { media: tide, caption: 'Listen to that' });
  tell(clara, { media: upright[2], isSkipped: true });
  const reply = tell(hana, { media: upright[3], areas: areasOn(setting, news) });
  const repostOf = (user: UserRow, { id }: StoryRow) =>
    new Api.StoryFwdHeader({ from: toPeer(userKey(user.id)), storyId: id });
  // A repost uses the same media again and names the owner and the id of the first story.
  tell(lena, { media: fog.media, forward: repostOf(ben, fog) });
  tell(ivo, { media: early.media, forward: repostOf(ada, early) });
  tell(nora, { media: upright[5], isPinned: true });
  tell(nora, { media: evening, caption: 'Good night', isProtected: true });
  tell(farah, { media: damagedUpright, caption: 'It was beautiful, believe me' });
  const bell = tell(echo, { media: upright[6], caption: 'Ask me for a story, and I post one' });
  const outside = tell(otto, { media: upright[0], caption: 'Nobody for miles' });
  const morning = now - 4 * HOUR;
  const views = viewsBy([ben, clara, ivo, lena, ...neighbours], morning);
  addStory(world, news.key, { date: morning, media: upright[2], caption: 'The harbor this morning', views });

  // The group must be in the world already; it is looked up now but used only when the timeline
  // plays.
  const society = [...world.groups.values()].find(({ title }) => title === 'Lighthouse Society')!;
  const share = (user: UserRow, { id }: StoryRow, viaMention?: true) =>
    new Api.MessageMediaStory({ peer: toPeer(userKey(user.id)), id, viaMention });
  timeline.at(now - 3 * HOUR, (date) =>
    place(world, { to: society.key, senderId: ivo.id, date, media: share(ada, early) }),
  );
  // Built only now, since it needs the id of Otto's story; the username in it is the one set at
  // the top.
  const link = `https://vx.example/otto_at_sea/s/${outside.id}`;
  planLines(
    setting,
    [ada, echo],
    [
      [echo, 'Have you seen where Hana was yesterday?'],
      [echo, '', { media: share(hana, reply) }],
      [echo, '', { media: share(echo, bell, true) }],
      [echo, 'What a light!', { storyReply: { userId: ada.id, storyId: early.id } }],
      [ada, 'Thank you! I got up at five for it.', { liked: '❤' }],
      [echo, `And Otto is out at sea again: ${link}`, { media: previewOf(world, link) }],
      [echo, 'How is your day going? I always answer. Or ask me for a story, and I post one!'],
    ],
    now - 2 * HOUR,
  );
  for (const { id, firstName } of [ben, clara, dev]) {
    timeline.at(now - 2 * HOUR, (date) =>
      place(world, { to: userKey(id), senderId: echo.id, date, text: greetingOf(firstName) }),
    );
  }
}

/**
 * The venue is renamed because `place` is already the imported function that puts a message into
 * the world.
 */
function areasOn({ media: { place: venue } }: Setting, news: GroupRow): Api.TypeMediaArea[] {
  // x and y are the centre of an area and w and h its size, in percent of the picture.
  const at = (x: number, y: number, w: number, h: number, rotation: number) =>
    new Api.MediaAreaCoordinates({ x, y, w, h, rotation });
  const { geo, title, address, provider, venueId, venueType } = venue;
  return [
    new Api.MediaAreaSuggestedReaction({
      coordinates: at(50, 70, 20, 12, -8),
      reaction: new Api.ReactionEmoji({ emoticon: '❤' }),
    }),
    new Api.MediaAreaGeoPoint({
      coordinates: at(50, 20, 40, 8, 0),
      geo: new Api.GeoPoint({ lat: 59.9, long: 10.75, accessHash: 1n }),
    }),
    new Api.MediaAreaVenue({
      coordinates: at(30, 40, 40, 8, 4),
      geo,
      title,
      address,
      provider,
      venueId,
      venueType,
    }),
    new Api.MediaAreaChannelPost({ coordinates: at(50, 88, 60, 12, 0), channelId: news.id, msgId: 5 }),
  ];
}

function viewsBy(readers: UserRow[], storyDate: number): StoryRow['views'] {
  const reaction = new Api.ReactionEmoji({ emoticon: '❤' });
  // Readers follow one another by a minute, and those at 0, 4, 8 and so on leave a heart, because
  // i % 4 is zero for them.
  return new Map(
    readers.map(({ id }, i) => [id, { date: storyDate + (i + 1) * MINUTE, reaction: i % 4 ? undefined : reaction }]),
  );
}
