import { ownerRights } from '../../views/rights';
import { place, post } from '../../world/posting';
import { News } from '../../world/sequence';
import type { GroupRow } from '../../world/types';
import { NEWS, PHRASES } from '../phrases';
import { DAY, HOUR, MINUTE, makeGroup, planCreation, type Setting } from '../setting';
import { react } from './talk';

export function planHarbourNews({ server, people, media, timeline, now }: Setting): GroupRow {
  const { world } = server;
  const { ada, ben, clara, june, kofi, lena, milo, neighbours } = people;
  const readers = [ada, ben, clara, june, kofi, lena, milo, ...neighbours];
  const pictures = [...media.photos.slice(0, 7), media.video];
  const mediaOf = (i: number) => {
    if (i % 3 === 1) return pictures[i % pictures.length];
    return i % 15 === 0 ? [media.gif, media.round][(i / 15) % 2] : undefined;
  };
  const channel = makeGroup(
    server,
    { title: 'Harbour News', creatorId: june.id, isChannel: true, isBroadcast: true },
    readers,
    21,
  );
  const talk = makeGroup(
    server,
    { title: 'Harbour Talk', creatorId: june.id, isChannel: true },
    [june, ben, kofi, lena],
    22,
  );
  channel.about = 'What happens between the lighthouse and the fish hall.';
  channel.usernames = [{ name: 'harbour_news', isActive: true, isEditable: true }];
  channel.linkedId = talk.id;
  talk.linkedId = channel.id;
  channel.members.get(ada.id)!.adminRights = ownerRights();
  for (const group of [channel, talk]) planCreation(server, timeline, group, now - 40 * DAY);

  timeline.before(
    now - 3 * HOUR,
    60,
    () => 11 * HOUR,
    (i, date) => {
      const item = post(world, new News(world), {
        to: channel.key,
        from: channel.key,
        senderId: june.id,
        date,
        text: NEWS[i % NEWS.length],
        media: mediaOf(i),
        views: 120 + i * 37,
        forwards: i % 5,
      });
      for (const [j, reader] of readers.slice(0, i % 6).entries()) react(item, reader, ['👍', '❤', '🎉'][(i + j) % 3]);
      if (i % 4 !== 3) return;
      for (const [j, reader] of [ben, kofi, lena].entries()) {
        const text = PHRASES[(i + j * 5) % PHRASES.length];
        const root = { replyToUid: item.discussionUid, threadUid: item.discussionUid };
        place(world, { to: talk.key, senderId: reader.id, date: date + (j + 1) * MINUTE, text, ...root });
      }
    },
  );
  return channel;
}
