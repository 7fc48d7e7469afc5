import { addToTopics, createTopic } from '../../methods/topics';
import { Api } from '../../schema';
import { place } from '../../world/posting';
import { News } from '../../world/sequence';
import type { GroupRow, MessageRow, TopicRow } from '../../world/types';
import { PHRASES } from '../phrases';
import { DAY, HOUR, makeGroup, planCreation, type Setting } from '../setting';

export const UNREAD_TOPIC = 'Seeds and Plants';

/** A forum with topics in every state. */
export function planGarden({ server, people, timeline, now }: Setting): GroupRow {
  const { world } = server;
  const { ada, ben, clara, farah, hana, nora } = people;
  const members = [ada, ben, clara, farah, hana, nora];
  const group = makeGroup(server, { title: 'Garden Project', creatorId: ada.id, isChannel: true }, members, 23);
  group.isForum = true;
  group.usernames = [{ name: 'garden_project', isActive: true, isEditable: true }];
  planCreation(server, timeline, group, now - 30 * DAY);
  addToTopics(world, group);
  const say = (i: number, date: number, threadUid?: number) => {
    const text = PHRASES[(i * 11) % PHRASES.length];
    place(world, { to: group.key, senderId: members[(i * 5) % members.length].id, date, text, threadUid });
  };
  timeline.before(
    now - 6 * DAY,
    8,
    () => 2 * DAY,
    (i, date) => say(i, date),
  );

  const topics: [title: string, color: number, arrange?: (topic: TopicRow) => void][] = [
    [UNREAD_TOPIC, 0x8eee98],
    [
      'Tools to Borrow',
      0xffd67e,
      (topic) => {
        topic.isClosed = true;
      },
    ],
    ['Summer Party', 0xff93b2, ({ id }) => group.pinnedTopics.push(id)],
    [
      'Watering Plan',
      0x6fb9f0,
      ({ id }) => {
        const forGood = new Api.PeerNotifySettings({ muteUntil: 2 ** 31 - 1 });
        world.account(ada.id).notify.set(`${group.key}/${id}`, forGood);
      },
    ],
  ];
  for (const [t, [title, color, arrange]] of topics.entries()) {
    let opening: MessageRow | undefined;
    timeline.at(now - (14 - t) * DAY, (date) => {
      const id = createTopic({ world, news: new News(world), userId: members[t].id }, group, title, color);
      opening = world.messageAt(group.key, id)!;
      const topic = world.topics.get(`${group.id}/${id}`)!;
      opening.date = topic.date = date;
      arrange?.(topic);
    });
    timeline.before(
      now - (t + 1) * 9 * HOUR,
      14,
      () => 8 * HOUR,
      (i, date) => say(i * 3 + t, date, opening?.uid),
    );
  }
  return group;
}
