/*
 * Checks reactions in two ways: between two accounts on a test server, and with a client that
 * never answers, to see how requests are split.
 */
import { expect, test } from 'vitest';
import { answerRequests } from '../../../../test/answeringClient';
import { startAccounts } from '../../../../test/workerAccount';
import { fetchMessageReactions } from './reactions';

const { ada, ben } = await startAccounts('ada', 'ben');

test('a reaction reaches the other side, is listed with its sender, and is taken back', async () => {
  const [chat, adaForBen] = [await ada.findChat('ben_harbor'), await ben.findChat('ada_winter')];
  await ada.methods.sendMessage({ chat, text: 'Look!' });
  // Ben uses the message id from his own update, and Ada later uses the one from hers. The ids are
  // not assumed to be equal.
  const { id: messageId } = (await ben.take('newMessage')).message;
  const heart = { emoticon: '❤' };

  expect(await ben.methods.sendReaction({ chat: adaForBen, messageId, reactions: [heart] })).toBe(true);
  const { id, reactions } = await ada.take('updateMessageReactions');
  expect(reactions.results).toMatchObject([{ count: 1, reaction: heart }]);
  expect(await ada.methods.fetchMessageReactionsList({ chat, messageId: id })).toMatchObject({
    count: 1,
    reactions: [{ peerId: ben.currentUser.id, reaction: heart }],
    users: [{ id: ben.currentUser.id }],
  });

  // Without `reactions`, the earlier heart is removed, so Ada gets an update with an empty list.
  await ben.methods.sendReaction({ chat: adaForBen, messageId });
  expect((await ada.take('updateMessageReactions')).reactions.results).toEqual([]);
  expect(await ben.methods.sendReaction({ chat: adaForBen, messageId: 999_999 })).toBeUndefined();
  // The refused reaction is also reported as an error, which is taken here.
  await ben.take('error');
});

test('reactions of many messages are requested in portions, without waiting for the answers', async () => {
  // These promises never settle, so the test would hang if the function waited for an answer.
  const requests = answerRequests(() => new Promise(() => undefined));
  await fetchMessageReactions({ ids: Array.from({ length: 250 }, (_, id) => id), chat: { id: '-5' } });
  expect(requests).toMatchObject([{ id: { length: 100 } }, { id: { length: 100 } }, { id: { length: 50 } }]);
});
