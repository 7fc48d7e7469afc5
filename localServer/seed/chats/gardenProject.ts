/*
 * Builds a forum group with general talk and four topics. The group is made and marked as a forum
 * at once, but topics and messages come into being when the timeline runs their callbacks. A
 * topic's creation leaves its opening message in a variable, from which the later callbacks take
 * the thread that their lines belong to. The finished row is returned for other seeds to use.
 */
import { addToTopics, createTopic } from '../../methods/topics';
import { Api } from '../../schema';
import { place } from '../../world/posting';
import { News } from '../../world/sequence';
import type { GroupRow, MessageRow, TopicRow } from '../../world/types';
import { DAY, HOUR, makeGroup, planCreation, type Setting } from '../setting';

export const UNREAD_TOPIC = 'Seeds and Plants';

const GENERAL = [
  'Welcome to the garden behind the station! There are six of us and one wheelbarrow.',
  'The wheelbarrow has a name now. It is Gerald.',
  'The gate sticks. Lift it a little, and say please.',
  'Rain barrel installed. Now we need rain.',
  'We have rain.',
  'Could we have less rain?',
  'The kids from the school painted our sign. The carrot has a hat.',
  'New bench under the apple tree. It fits two people and one watermelon.',
];

/**
 * The optional arrange runs once the topic's row exists, and makes the changes that set one topic
 * apart, such as closing it.
 */
type Topic = { title: string; color: number; lines: string[]; arrange?(topic: TopicRow): void };

/** A forum with open, closed, pinned and hidden topics. */
export function planGarden({ server, people, timeline, now }: Setting): GroupRow {
  const { world } = server;
  const { ada, ben, clara, farah, hana, nora } = people;
  const members = [ada, ben, clara, farah, hana, nora];
  const group = makeGroup(server, { title: 'Garden Project', creatorId: ada.id, isChannel: true }, members, 'garden');
  group.isForum = true;
  group.usernames = [{ name: 'garden_project', isActive: true, isEditable: true }];
  planCreation(server, timeline, group, now - 30 * DAY);
  addToTopics(world, group);
  // Steps of five through six members reach everyone before anyone repeats: i = 0, 1, 2 gives Ada,
  // Nora, Hana. With a number of members divisible by five, one person would say everything.
  // Without a threadUid, the message belongs to no topic made below.
  const say = (text: string, i: number, date: number, threadUid?: number) =>
    place(world, { to: group.key, senderId: members[(i * 5) % members.length].id, date, text, threadUid });
  timeline.before(
    now - 6 * DAY,
    GENERAL.length,
    () => 2 * DAY,
    (i, date) => say(GENERAL[i], i, date),
  );

  const topics: Topic[] = [
    {
      title: UNREAD_TOPIC,
      color: 0x8eee98,
      lines: [
        'I have forty pumpkin seeds and room for three pumpkins.',
        'I can take ten. I have a plan and a very long fence.',
        'Beans are in. They came up overnight and looked around.',
        'Is this a weed or a radish? It looks guilty.',
        'Radish. Let it finish what it started.',
        'The sunflowers are taller than Farah now.',
        'They are taller than Farah ON THE BENCH.',
        'Seed swap on Sunday at eleven. I bring tomatoes, red and striped.',
        "I'll trade you garlic for the striped ones!",
        'Ada, do you still have some of those blue poppies?',
      ],
    },
    {
      title: 'Tools to Borrow',
      color: 0xffd67e,
      lines: [
        'One rake, hardly used. I wonder why.',
        'I have the long shears. They cut everything except corners.',
        'Who has the hose?',
        'The hose is in the apple tree. Please do not ask.',
        'All tools are in the shed now, and the list hangs on the door. See you there!',
      ],
      arrange: (topic) => {
        topic.isClosed = true;
      },
    },
    {
      title: 'Summer Party',
      color: 0xff93b2,
      lines: [
        'June 21st, from six until the mosquitoes win.',
        'I can do paper stars.',
        'I can do lemonade, with and without courage.',
        'Ben has offered to sing.',
        'Could somebody offer Ben a drum instead?',
        "We still need a cake. Who's the bravest baker?",
      ],
      // The group keeps the pinned topics, by id, not the topic itself.
      arrange: ({ id }) => group.pinnedTopics.push(id),
    },
    {
      title: 'Watering Plan',
      color: 0x6fb9f0,
      lines: [
        'Monday Ada, Tuesday Ben, Wednesday Clara, and so on until the plants are happy.',
        "I traded my Tuesday for Hana's Friday and two eggs.",
        'Thursday is done. The lettuce says thank you.',
        "I'm away next week. Who can take Saturday?",
      ],
      arrange: ({ id }) => {
        // The largest signed 32-bit number serves as an end that is practically never reached.
        const forGood = new Api.PeerNotifySettings({ muteUntil: 2 ** 31 - 1 });
        // The key joins the group and the topic, so this mutes one topic and not the whole group,
        // and for Ada alone.
        world.account(ada.id).notify.set(`${group.key}/${id}`, forGood);
      },
    },
  ];
  for (const [t, { title, color, lines, arrange }] of topics.entries()) {
    // Declared inside the loop, so every topic has its own variable. It is empty until the
    // creation below has run.
    let opening: MessageRow | undefined;
    // The first topic is created 14 days ago and the fourth 11 days ago, by Ada, Ben, Clara and
    // Farah in turn.
    timeline.at(now - (14 - t) * DAY, (date) => {
      const id = createTopic({ world, news: new News(world), userId: members[t].id }, group, title, color);
      opening = world.messageAt(group.key, id)!;
      const topic = world.topics.get(`${group.id}/${id}`)!;
      // createTopic isn't given a date, so the planned one is written to both the opening message
      // and the topic, which keeps them equal.
      opening.date = topic.date = date;
      arrange?.(topic);
    });
    // Adding t + 1 to the index lets every topic begin with another speaker: Nora, Hana, Farah,
    // then Clara. The uid is read inside the callback, because opening is still undefined while
    // the plan is made. A line that ran before the creation would end up outside the topic.
    timeline.before(
      now - (t + 1) * 9 * HOUR,
      lines.length,
      () => 8 * HOUR,
      (i, date) => say(lines[i], i + t + 1, date, opening?.uid),
    );
  }
  return group;
}
