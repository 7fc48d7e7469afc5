/*
 * Turns short scripts of who says what into dated messages with replies and reactions. pastTalk
 * generates filler lines from the shared small talk, and callers can put lines of their own after
 * them before planLines hands everything to the timeline. Pauses, replies and reactions are all
 * relative to neighbouring lines, so inserting a line can change what an `answers` further down
 * points to.
 */
import { Api } from '../../schema';
import { userKey } from '../../world/peers';
import { type Draft, place } from '../../world/posting';
import type { GroupRow, MessageRow, UserRow } from '../../world/types';
import { HOUR, MINUTE, type Setting } from '../setting';

type Extras = Partial<Draft> & {
  /** Seconds since the line before this one. */
  pause?: number;
  /** This line replies to the one that stands this many lines before it. */
  answers?: number;
  /** The reaction of the person who writes next. */
  liked?: string;
};

export type Line = [by: UserRow, text: string, extras?: Extras];

/** Plans a conversation in a private chat or a group. Its last line is written at `lastDate`. */
export function planLines(
  { server: { world }, timeline }: Setting,
  chat: GroupRow | [UserRow, UserRow],
  lines: Line[],
  lastDate: number,
): void {
  const said: MessageRow[] = [];
  const toOther = (by: UserRow, [one, other]: UserRow[]) => userKey(by === one ? other.id : one.id);
  // A pause is written on the later line but asked for after the earlier one, hence i + 1. Without
  // one, the gaps run 1, 2, 3, 1 minutes and so on.
  const pauseAfter = (i: number) => lines[i + 1]?.[2]?.pause ?? (1 + (i % 3)) * MINUTE;
  timeline.before(lastDate, lines.length, pauseAfter, (i, date) => {
    const [by, text, { pause: _pause, answers, liked, ...draft } = {}] = lines[i];
    const target = answers ? said[i - answers] : undefined;
    // In a channel-type group, a reply joins the thread of its target, or starts one at the target
    // if that has none. A reply to a reply thus stays under the first message. Private chats and
    // basic groups get no thread.
    const message = place(world, {
      to: 'key' in chat ? chat.key : toOther(by, chat),
      senderId: by.id,
      date,
      text,
      replyToUid: target?.uid,
      threadUid: 'key' in chat && chat.isChannel ? (target?.threadUid ?? target?.uid) : undefined,
      ...draft,
    });
    said.push(message);
    // The search goes on from the first line when nobody else speaks later, so the last line can
    // be liked too. If only one person ever speaks, there is no reaction.
    const next = [...lines.slice(i + 1), ...lines].find(([speaker]) => speaker !== by);
    if (liked && next) react(message, next[0], liked);
  });
}

/** Makes at least `count` lines of older conversations. */
export function pastTalk({ media, smallTalk }: Setting, speakers: UserRow[], count: number): Line[] {
  const extras = shownInBetween(media);
  const lines: Line[] = [];
  for (let i = 0; lines.length < count; i++) {
    const one = speakers[i % speakers.length];
    // The step from `one` runs from 1 to speakers.length - 1, so nobody talks to themselves. With
    // six speakers, i = 1 pairs 1 with 3, and i = 5 pairs 5 with 0. At least two speakers are
    // needed.
    const other = speakers[(i + 1 + (i % (speakers.length - 1))) % speakers.length];
    const [first, ...answers] = smallTalk.next();
    lines.push([one, first, { pause: 7 * HOUR }]);
    for (const [j, text] of answers.entries()) {
      // Exchanges 2, 7, 12 and 17 get 👍, ❤, 😁 and 🔥 on their first answer, then it starts over.
      const liked = i % 5 === 2 && j === 0 ? ['👍', '❤', '😁', '🔥'][Math.floor(i / 5) % 4] : undefined;
      lines.push([j % 2 ? one : other, text, { liked, answers: i % 4 === 1 && j === 0 ? 1 : undefined }]);
    }
    if (i % 4 === 3) {
      const { text, entities, ...extra } = extras[Math.floor(i / 4) % extras.length];
      const caption = smallTalk.once(text);
      // An entry with neither caption nor media is dropped. Entities go with the caption, since
      // their offsets point into it.
      if (caption || extra.media)
        lines.push([other, caption, { pause: HOUR, entities: caption ? entities : undefined, ...extra }]);
    }
  }
  return lines;
}

export function react(message: MessageRow, { id }: UserRow, emoticon: string): void {
  const reaction = new Api.ReactionEmoji({ emoticon });
  message.reactions.push({ peer: userKey(id), reaction, date: message.date + MINUTE, isBig: false, isUnread: false });
}

function shownInBetween(media: Setting['media']): Partial<Draft>[] {
  // Takes photos 8 to 11. In the text with entities, the bold part covers the 13 units of 'This
  // matters:' and the spoiler the 17 of 'bring the tickets'.
  const [first, second, third, fourth] = media.photos.slice(8);
  return [
    { text: 'From the ridge this morning', media: first },
    { media: media.voice },
    { media: second },
    {
      text: 'This matters: bring the tickets!',
      entities: [
        new Api.MessageEntityBold({ offset: 0, length: 13 }),
        new Api.MessageEntitySpoiler({ offset: 14, length: 17 }),
      ],
    },
    { text: 'The boats came in late', media: media.video },
    { media: media.gif },
    { media: third },
    { media: media.round },
    { media: media.song },
    { media: media.place },
    { text: '❤' },
    { text: 'Last light', media: fourth },
  ];
}
