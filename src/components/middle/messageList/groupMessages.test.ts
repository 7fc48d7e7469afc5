/*
 * Checks how sorted messages are split into days, groups of one sender and albums, and that an
 * unchanged album keeps its identity. The table cases build messages from short rows, run
 * `groupMessages` and compare its result as a compact string such as `1+2 3 4`. The last test
 * compares object references instead, which such a string can't show.
 */
import { describe, expect, test } from 'vitest';
import { makeMessage } from '../../../../test/makers';
import type { AppMessage } from '../../../shared/types';
import { groupMessages, isAlbum } from './groupMessages';

/**
 * In seconds and local time. Starting at noon leaves twelve hours until the next day, so that
 * small offsets don't cross midnight by accident.
 */
const NOON = new Date(2024, 4, 10, 12).getTime() / 1000;

/**
 * `at` is the offset from `NOON` in seconds.
 */
type Row = Partial<AppMessage> & { at: number };

/**
 * Ids follow the position in the list, starting at 1, so the option `[7]` means the seventh row.
 * The fields come last and can replace the default sender.
 */
const make = ({ at, ...fields }: Row, index: number) =>
  makeMessage({ id: index + 1, senderId: '7', date: NOON + at, ...fields });
const album = (groupedId: string, text?: string): Partial<AppMessage> => ({
  groupedId,
  isInAlbum: true,
  content: text ? { text: { text } } : {},
});

/**
 * 0 stands for a message without a topic. For the others, `replyToMsgId` serves as the topic id,
 * as there is no `replyToTopId`.
 */
const inTopic = (topicId: number): Row => ({
  at: 0,
  replyInfo: topicId ? { type: 'message', replyToMsgId: topicId, isForumTopic: true } : undefined,
});

/**
 * Separates days by "|" and groups of one sender by " ". An album is in brackets, with the id of its main message in
 * front.
 */
function describeGroups(messages: AppMessage[], ...rest: [number?, number?, boolean?]) {
  return groupMessages(messages, ...rest)
    .map(({ senderGroups }) =>
      senderGroups
        .map((group) =>
          group
            .map((item) =>
              isAlbum(item) ? `[${item.mainMessage.id}:${item.messages.map(({ id }) => id).join()}]` : item.id,
            )
            .join('+'),
        )
        .join(' '),
    )
    .join(' | ');
}

describe('groups of one sender', () => {
  const service = { content: { action: { type: 'other', text: '' } } } as Partial<AppMessage>;
  // Unlike `service`, a call has a bubble, so it can share a group with its neighbours.
  const call = {
    content: { action: { type: 'phoneCall', text: '', phoneCall: {} } },
  } as unknown as Partial<AppMessage>;
  const button = { inlineButtons: [[{ type: 'command', text: 'Go' }]] } as unknown as Partial<AppMessage>;
  // From 0 to 600 the pause is exactly the limit, so 1 and 2 stay together; from 600 to 1201 it is
  // one second more, which separates 3. The service row 4 and the message 9 with its button stand
  // alone, while the call 5 is joined by 6 and the album.
  const mixed = [
    { at: 0 },
    { at: 600 },
    { at: 1201 },
    { at: 1202, ...service },
    { at: 1203, ...call },
    { at: 1204 },
    { at: 1205, ...album('a') },
    { at: 1206, ...album('a', 'Caption') },
    { at: 1207, ...button },
  ].map(make);
  // Seconds from noon to the next day, so `midnight - 1` is still on the first day.
  const midnight = 12 * 3600;

  // The third item holds the options in the order of the parameters: first unread id, top message
  // id, and whether it's the chat with oneself. `undefined` skips one.
  test.each<[string, AppMessage[], [number?, number?, boolean?], string]>([
    ['pauses, service rows and buttons separate groups', mixed, [], '1+2 3 4 5+6+[8:7,8] 9'],
    ['the first unread message starts a group, together with its album', mixed, [7], '1+2 3 4 5+6 [8:7,8] 9'],
    ['an unread message inside an album starts a group with the whole album', mixed, [8], '1+2 3 4 5+6 [8:7,8] 9'],
    [
      'different senders have different groups',
      [{ at: 0 }, { at: 1, senderId: '8' }, { at: 2, isOutgoing: true }].map(make),
      [],
      '1 2 3',
    ],
    ['a new topic starts a new group', [3, 3, 4, 0].map(inTopic).map(make), [], '1+2 3 4'],
    ['a new day starts a new group', [{ at: midnight - 1 }, { at: midnight }].map(make), [], '1 | 2'],
    [
      'no day appears twice after the clock was set back',
      [{ at: midnight - 1 }, { at: midnight }, { at: midnight - 1 }].map(make),
      [],
      '1 | 2+3',
    ],
    [
      'an album across midnight belongs to the day on which it ends, without an empty day before',
      [
        { at: midnight - 1, ...album('a') },
        { at: midnight, ...album('a') },
      ].map(make),
      [],
      '[1:1,2]',
    ],
    [
      'two consecutive albums are not merged',
      [
        { at: 0, ...album('a') },
        { at: 0, ...album('b') },
      ].map(make),
      [],
      '[1:1]+[2:2]',
    ],
    [
      'a message with comments is the main one of its album, even without a caption',
      [
        { at: 0, ...album('a'), hasComments: true },
        { at: 0, ...album('a', 'Caption') },
      ].map(make),
      [],
      '[1:1,2]',
    ],
    [
      'the first message of a thread stands alone',
      [{ at: 0 }, { at: 1 }, { at: 2 }].map(make),
      [undefined, 1],
      '1 2+3',
    ],
    [
      'saved messages are grouped by their original authors',
      [
        { at: 0, forwardInfo: { senderUserId: '1' } },
        { at: 1, forwardInfo: { senderUserId: '2' } },
      ].map((row, index) => make(row as Row, index)),
      [undefined, undefined, true],
      '1 2',
    ],
  ])('%s', (_, messages, options, expected) => {
    expect(describeGroups(messages, ...options)).toBe(expected);
  });
});

test('an album stays the same record until one of its messages changes', () => {
  const messages = [
    { at: 0, ...album('a') },
    { at: 0, ...album('a') },
  ].map(make);
  // Reads the first item of the first group of the first day, which is the whole album here.
  const read = (list: AppMessage[]) => groupMessages(list)[0].senderGroups[0][0];
  const first = read(messages);
  // The array is new, but its messages are the same objects, and those are what the comparison
  // looks at. `toEqual` wouldn't do here, as it would accept an equal copy.
  expect(read([...messages])).toBe(first);
  // The first message still leads to the known record, but the second one is a new object, so the
  // record is replaced.
  expect(read([messages[0], { ...messages[1], isEdited: true }])).not.toBe(first);
});
