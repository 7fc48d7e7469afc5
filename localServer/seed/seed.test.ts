/*
 * Checks that the top chats of two sample accounts don't share a line of text. For each phone
 * number it starts a server without ports, asks for the chat list, turns its users and chats into
 * peers, and reads the newest messages of each. A map remembers which chat said a line first.
 */
import { onTestFinished, test } from 'vitest';
import { startLocalServer } from '..';
import { Api } from '../schema';

const IN_VIEW = 12;

test.each(['12025550101', '12025550102'])('the first chats that +%s sees never repeat a line', async (phone) => {
  const server = await startLocalServer({ ports: 'none', log: () => undefined });
  onTestFinished(() => server.stop());
  const offset = { offsetPeer: new Api.InputPeerEmpty(), limit: 20 };
  const { users, chats } = server.control.runAs({
    phone,
    request: new Api.messages.GetDialogs(offset),
  }) as Api.messages.Dialogs;
  // Groups that aren't channels have no access hash, which decides the kind of peer.
  const peers = [
    ...(users as Api.User[]).map(({ id, accessHash }) => new Api.InputPeerUser({ userId: id, accessHash })),
    ...(chats as Api.Channel[]).map(({ id, accessHash }) =>
      accessHash ? new Api.InputPeerChannel({ channelId: id, accessHash }) : new Api.InputPeerChat({ chatId: id }),
    ),
  ];
  const chatsByLine = new Map<string, number>();
  for (const [index, peer] of peers.entries()) {
    const request = new Api.messages.GetHistory({ peer, limit: IN_VIEW });
    const { messages } = server.control.runAs({ phone, request }) as Api.messages.Messages;
    for (const one of messages) {
      // Forwarded messages are left out, since they repeat another message on purpose.
      if (!(one instanceof Api.Message) || !one.message || one.fwdFrom) continue;
      // A line that is new counts as this chat's own, so a repetition within one chat passes.
      const other = chatsByLine.get(one.message) ?? index;
      if (other !== index) throw new Error(`Two chats say "${one.message}".`);
      chatsByLine.set(one.message, index);
    }
  }
});
