/*
 * Checks inline bots, sign-ins by link and the calls of web apps. The first two tests go through a
 * whole worker account and wait for the updates that the page would get. The later ones prepare
 * the client's answer with answerRequests and call the methods directly, which lets them use
 * answers with odd contents.
 */
import { expect, test } from 'vitest';
import { answerRequests } from '../../../../../test/answeringClient';
import { makeProtocolDocument } from '../../../../../test/protocolObjects';
import { startAccounts } from '../../../../../test/workerAccount';
import { ApiMediaFormat } from '../../../../shared/constants';
import type { AppUsername } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { localDb } from '../../localDb';
import { fetchInlineBotResults } from './inlineBots';
import { invokeWebViewCustomMethod } from './webApps';

const { ada } = await startAccounts('ada');

test('results of an inline bot can be downloaded and sent', async () => {
  // The owner of this name is no inline bot, which has to give undefined and not an error.
  expect(await ada.methods.fetchInlineBot({ username: 'ben_harbor' })).toBeUndefined();
  const { user: bot } = (await ada.methods.fetchInlineBot({ username: 'gif' }))!;
  const chat = await ada.findChat('ben_harbor');
  const { results } = (await ada.methods.fetchInlineBotResults({ bot, chat, query: 'spiral' }))!;
  const [{ id: resultId, queryId, gif }] = results;
  // The url holds only the id, so the worker must have kept the document when it took the results.
  const url = `document${gif!.id}`;
  expect(await ada.methods.downloadMedia({ url, mediaFormat: ApiMediaFormat.BlobUrl })).toMatchObject({
    mimeType: 'video/mp4',
  });

  expect(await ada.methods.sendInlineBotResult({ chat, resultId, queryId })).toBe(true);
  // The method itself resolves only to true. The message comes as an update and names the bot
  // through which it was sent.
  const { message } = await ada.take('newMessage', (update) => update.chatId === chat.id);
  expect(message).toMatchObject({ viaBotId: bot.id, content: { video: { id: gif!.id, isGif: true } } });

  await ada.methods.startBot({ bot, startParam: 'hello' });
  await ada.take('newMessage', (update) => update.chatId === bot.id);
});

test("the page gets the bot's record before it asks the user about a sign-in", async () => {
  const result = await ada.methods.requestLinkUrlAuth({ url: 'https://ferry.localhost/login' });
  expect(result).toMatchObject({ type: 'request', domain: 'ferry.localhost' });
  // The result carries the bot too, but the page's store is filled by updates, so one with the
  // same id must have been queued.
  const { id } = (result as { bot: { id: string } }).bot;
  await ada.take('updateUser', (update) => update.id === id);
});

const username = (name: string): AppUsername[] => [{ username: name, isActive: true }];

// Only the GIF bot's "0" stands for the end of the list and becomes an empty string. Another bot's
// "0" is an ordinary offset and stays.
test.each([
  ['gif', ''],
  ['weatherbot', '0'],
])('the offset "0" of %s means "%s"', async (name, nextOffset) => {
  const thumb = new Api.WebDocument({
    url: 'https://a.example/1',
    accessHash: 1n,
    size: 1,
    mimeType: 'image/png',
    attributes: [],
  });
  // A document, an empty document and a web thumbnail take different paths through the builder.
  const results = [
    new Api.BotInlineMediaResult({ id: '1', type: 'video', document: makeProtocolDocument() }),
    new Api.BotInlineMediaResult({ id: '2', type: 'sticker', document: new Api.DocumentEmpty({ id: 1n }) }),
    new Api.BotInlineResult({ id: '3', type: 'article', url: 'https://a.example', thumb }),
  ];
  answerRequests(
    () => new Api.messages.BotResults({ queryId: -7n, nextOffset: '0', results, cacheTime: 0, users: [] }),
  );
  const bot = { id: '42', accessHash: '1', usernames: username(name) };
  const page = (await fetchInlineBotResults({ bot, chat: { id: '5' }, query: '' }))!;
  expect(page).toMatchObject({ nextOffset, switchPm: undefined, switchWebview: undefined });
  // The first five keys are skipped, and the rest shows what each kind of result adds. This
  // depends on the order in which the builder sets its fields.
  expect(page.results.map((result) => Object.keys(result).slice(5))).toEqual([
    ['thumbnail'],
    [],
    ['url', 'webThumbnail'],
  ]);
  // A query id may be negative, and its sign has to survive the conversion to a string.
  expect(page.results[0].queryId).toBe('-7');
  expect([localDb.documents['77'], localDb.webDocuments[thumb.url]]).toEqual([expect.anything(), thumb]);
});

// The second case fails while the answer is parsed, the third in the request itself. Both must
// come back as an error value and not as a rejection.
test.each<[string, () => unknown, object]>([
  ['an empty object', () => new Api.DataJSON({ data: '{}' }), { result: {} }],
  ['no JSON', () => new Api.DataJSON({ data: '{' }), { error: expect.stringContaining('JSON') }],
  ['a refusal', () => Promise.reject(new Error('METHOD_INVALID')), { error: 'METHOD_INVALID' }],
])('a web app gets the result of %s', async (_, answer, expected) => {
  answerRequests(answer);
  const call = { bot: { id: '42' }, customMethod: 'getStorageKeys', parameters: '{"a":1}' };
  expect(await invokeWebViewCustomMethod(call)).toEqual(expected);
});
