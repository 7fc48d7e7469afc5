/*
 * Checks how bot records become app objects: which id a command gets, when the list of commands is
 * absent, and which icons remain. The last test also looks into `localDb`, which the conversion
 * fills as a side effect.
 */
import { expect, test } from 'vitest';
import { makeProtocolDocument } from '../../../../test/protocolObjects';
import { Api } from '../../kordex';
import { localDb } from '../localDb';
import { toAppAttachBot, toAppBotInfo, toAppChatBotCommands } from './bots';

const commands = [new Api.BotCommand({ command: 'start', description: 'Begin' })];

test('a bot without commands has none, not an empty list', () => {
  // This record has no `userId`, so the id passed beside it is used. Further down, 43n in the
  // record wins over '42'.
  const info = toAppBotInfo(new Api.BotInfo({ commands: [] }), '42');
  expect(info).toMatchObject({ botId: '42', menuButton: { type: 'commands' } });
  // The key itself must be missing; a match on the other fields wouldn't notice an empty list.
  expect(info).not.toHaveProperty('commands');

  const menuButton = new Api.BotMenuButton({ text: 'Shop', url: 'https://a.example' });
  expect(toAppBotInfo(new Api.BotInfo({ userId: 43n, commands, menuButton }), '42')).toMatchObject({
    botId: '43',
    menuButton: { type: 'webApp', text: 'Shop' },
    commands: [{ botId: '43', command: 'start' }],
  });
});

test('the commands of a chat come from all its bots', () => {
  // The second bot has no commands and adds nothing to the list.
  const infos = [new Api.BotInfo({ userId: 1n, commands }), new Api.BotInfo({ userId: 2n })];
  expect(toAppChatBotCommands(infos)).toEqual([{ botId: '1', command: 'start', description: 'Begin' }]);
});

test('the icons of a menu bot can be downloaded later', () => {
  const icon = makeProtocolDocument({ id: 66n, mimeType: 'image/svg+xml' });
  const bot = toAppAttachBot(
    new Api.AttachMenuBot({
      botId: 42n,
      shortName: 'Shop',
      peerTypes: [new Api.AttachMenuPeerTypeSameBotPM(), new Api.AttachMenuPeerTypeChat()],
      icons: [
        new Api.AttachMenuBotIcon({ name: 'default', icon }),
        new Api.AttachMenuBotIcon({ name: 'lost', icon: new Api.DocumentEmpty({ id: 1n }) }),
      ],
    }),
  );
  expect(bot).toMatchObject({ id: '42', attachMenuPeerTypes: ['self', 'chats'], icons: [{ name: 'default' }] });
  // The empty document can't be converted, so its icon is dropped.
  expect(bot.icons).toHaveLength(1);
  // The stored value is the very protocol object that came in, filed under its id as text.
  expect(localDb.documents['66']).toBe(icon);
});
