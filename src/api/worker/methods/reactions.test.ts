import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type LocalServer, startLocalServer } from '../../../../localServer';
import { answerRequests } from '../../../../test/answeringClient';
import { openWorkerAccount } from '../../../../test/workerAccount';
import { fetchMessageReactions } from './reactions';

let server: LocalServer;
let ada: Awaited<ReturnType<typeof openWorkerAccount>>;
let ben: typeof ada;

beforeAll(async () => {
  server = await startLocalServer({ log: () => undefined });
  vi.stubGlobal('WebSocket', WebSocket);
  vi.stubGlobal('__SERVER_PROFILE__', server.profile);
  ada = await openWorkerAccount(server, '12025550101');
  ben = await openWorkerAccount(server, '12025550102');
}, 60_000);
afterAll(async () => {
  await Promise.all([ada.close(), ben.close()]);
  await server.stop();
  vi.unstubAllGlobals();
});

test('a reaction reaches the other side, is listed with its sender, and is taken back', async () => {
  const [chat, adaForBen] = [await ada.findChat('ben_harbor'), await ben.findChat('ada_winter')];
  await ada.methods.sendMessage({ chat, text: 'Look!' });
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

  await ben.methods.sendReaction({ chat: adaForBen, messageId });
  expect((await ada.take('updateMessageReactions')).reactions.results).toEqual([]);
  await expect(ben.methods.sendReaction({ chat: adaForBen, messageId: 999_999 })).rejects.toThrow();
});

test('reactions of many messages are asked for in portions, and nobody waits for them', async () => {
  const requests = answerRequests(() => new Promise(() => undefined));
  await fetchMessageReactions({ ids: Array.from({ length: 250 }, (_, id) => id), chat: { id: '-5' } });
  expect(requests).toMatchObject([{ id: { length: 100 } }, { id: { length: 100 } }, { id: { length: 50 } }]);
});
