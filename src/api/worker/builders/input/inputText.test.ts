/*
 * Checks how formatted text, polls and replies are written into requests. Several cases turn on
 * whether the store knows the access hash of a user or chat, since a request can't name them
 * without it. The poll test makes a round trip, from the protocol to the app's record and back.
 */
import { afterEach, expect, test } from 'vitest';
import type { AppMessageEntity, AppPoll } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { addUserToLocalDb, refillLocalDb } from '../../localDb';
import { toAppPoll } from '../messages/messageContent';
import { toInputMediaPoll, toInputReplyTo, toProtocolEntity, toTextWithEntities } from './inputText';

afterEach(() => refillLocalDb());

const place = { offset: 1, length: 2 };

// The custom emoji's id is 2^53 + 1. As a plain number it would be rounded to 9007199254740992, so
// the case fails if the id ever passes through one.
test.each<[AppMessageEntity, Api.TypeMessageEntity]>([
  [{ type: 'MessageEntitySpoiler', ...place }, new Api.MessageEntitySpoiler(place)],
  [{ type: 'MessageEntityPre', ...place }, new Api.MessageEntityPre({ ...place, language: '' })],
  [
    { type: 'MessageEntityCustomEmoji', ...place, documentId: '9007199254740993' },
    new Api.MessageEntityCustomEmoji({ ...place, documentId: 9007199254740993n }),
  ],
  [{ type: 'MessageEntityBotCommand', ...place }, new Api.MessageEntityUnknown(place)],
  [
    { type: 'MessageEntityMentionName', ...place, userId: '5' },
    new Api.InputMessageEntityMentionName({ ...place, userId: new Api.InputUser({ userId: 5n, accessHash: 6n }) }),
  ],
  [{ type: 'MessageEntityMentionName', ...place, userId: '404' }, new Api.MessageEntityUnknown(place)],
])('$type', (entity, expected) => {
  // User 5 is stored for each case, user 404 for none. That is why the last mention falls back to
  // the unknown entity.
  addUserToLocalDb(new Api.User({ id: 5n, accessHash: 6n }));
  expect(toProtocolEntity(entity)).toStrictEqual(expected);
});

test('a text without entities has an empty list of them', () => {
  expect(toTextWithEntities({ text: 'Hello' })).toStrictEqual(
    new Api.TextWithEntities({ text: 'Hello', entities: [] }),
  );
});

test('a closed poll goes back to the server as it came, with its right answers', () => {
  // The byte 255 can't occur in UTF-8 text. An answer's option is held as text in the app's
  // record, so this value shows that the way there and back loses no bytes.
  const option = new Uint8Array([0, 255]);
  const poll = new Api.Poll({
    id: 3n,
    question: 'Duck?',
    quiz: true,
    answers: [new Api.PollAnswer({ text: 'Yes', option })],
  });
  const votes = new Api.PollAnswerVoters({ option, correct: true, voters: 1 });
  const record: AppPoll = toAppPoll(poll, new Api.PollResults({ results: [votes], solution: 'Quack' }));

  // The poll itself isn't marked as closed; the second argument closes it. The right answers come
  // from the results, where the vote for the option has the correct flag.
  const input = toInputMediaPoll(record, true);
  expect(input).toMatchObject({
    poll: { id: 3n, closed: true, quiz: true },
    correctAnswers: [option],
    solution: 'Quack',
  });
  expect(input.poll.answers).toStrictEqual(poll.answers);
});

test('a reply to a message of another chat never names one of this chat', () => {
  const reply = { type: 'message', replyToMsgId: 4, replyToTopId: 2 } as const;
  // The comparison is toEqual because it ignores fields set to undefined, such as quoteEntities
  // here.
  expect(toInputReplyTo({ ...reply, replyToPeerId: '-55', quoteText: { text: 'duck' } })).toEqual(
    new Api.InputReplyToMessage({
      replyToMsgId: 4,
      topMsgId: 2,
      replyToPeerId: new Api.InputPeerChat({ chatId: 55n }),
      quoteText: 'duck',
    }),
  );
  // No access hash is stored for 404, so the reply goes to the topic's first message, 2, and drops
  // the 4.
  expect(toInputReplyTo({ ...reply, replyToPeerId: '404' })).toEqual(
    new Api.InputReplyToMessage({ replyToMsgId: 2, topMsgId: 2 }),
  );
  expect(toInputReplyTo({ type: 'story', userId: '404', storyId: 1 })).toBeUndefined();
});
