import { Api } from '../../schema';
import { userKey } from '../../world/peers';
import { type Draft, place } from '../../world/posting';
import type { GroupRow, MessageRow, UserRow } from '../../world/types';
import type { Attachments } from '../attachments';
import { PHRASES } from '../phrases';
import { HOUR, MINUTE, type Setting } from '../setting';

/** Two people alternate in runs, with pictures, answers and reactions in between. */
export function planTalk(
  { server: { world }, media, timeline }: Setting,
  one: UserRow,
  other: UserRow,
  count: number,
  lastDate: number,
) {
  const special = specialMessages(media);
  let previous: MessageRow | undefined;
  const pause = (i: number) => (i % 9 === 8 ? 7 * HOUR : (1 + (i % 4)) * MINUTE);
  timeline.before(lastDate, count, pause, (i, date) => {
    const isFirst = Math.floor(i / 2 + i / 7) % 2 === 0;
    const [sender, receiver] = isFirst ? [one, other] : [other, one];
    const message = place(world, {
      to: userKey(receiver.id),
      senderId: sender.id,
      date,
      text: PHRASES[(i * 7 + Number(one.id + other.id)) % PHRASES.length],
      replyToUid: i % 11 === 6 ? previous?.uid : undefined,
      ...(i % 9 === 4 ? special[Math.floor(i / 9) % special.length] : undefined),
    });
    if (i % 8 === 3) react(message, receiver, ['👍', '❤', '😁', '🔥'][i % 4]);
    previous = message;
  });
}

export function planChatter(
  { server: { world }, media, timeline }: Setting,
  group: GroupRow,
  members: UserRow[],
  count: number,
  lastDate: number,
) {
  const special = specialMessages(media);
  const said: MessageRow[] = [];
  const pause = (i: number) => (i % 7 === 6 ? 9 * HOUR : (2 + (i % 5)) * MINUTE);
  timeline.before(lastDate, count, pause, (i, date) => {
    const target = i % 6 === 5 ? said[i - 3] : undefined;
    said.push(
      place(world, {
        to: group.key,
        senderId: members[(i * i + i) % members.length].id,
        date,
        text: PHRASES[(i * 13 + group.title.length) % PHRASES.length],
        replyToUid: target?.uid,
        threadUid: group.isChannel ? (target?.threadUid ?? target?.uid) : undefined,
        ...(i % 12 === 7 ? special[Math.floor(i / 12) % special.length] : undefined),
      }),
    );
  });
}

export function react(message: MessageRow, { id }: UserRow, emoticon: string): void {
  const reaction = new Api.ReactionEmoji({ emoticon });
  message.reactions.push({ peer: userKey(id), reaction, date: message.date + MINUTE, isBig: false, isUnread: false });
}

function specialMessages(media: Attachments): Partial<Draft>[] {
  const [first, second, third, fourth] = media.photos;
  return [
    { text: 'From the ridge this morning', media: first },
    { text: '', media: media.voice },
    { text: '', media: second },
    {
      text: 'This matters: bring the tickets!',
      entities: [
        new Api.MessageEntityBold({ offset: 0, length: 13 }),
        new Api.MessageEntitySpoiler({ offset: 14, length: 17 }),
      ],
    },
    { text: 'The boats came in late', media: media.video },
    { text: '', media: media.gif },
    { text: 'The recipe', media: media.file },
    { text: '', media: third },
    { text: '', media: media.round },
    { text: '', media: media.song },
    { text: '', media: media.place },
    {
      text: 'const answer = 6 * 7;',
      entities: [new Api.MessageEntityPre({ offset: 0, length: 21, language: 'typescript' })],
    },
    { text: '❤' },
    { text: 'Last light', media: fourth },
  ];
}
