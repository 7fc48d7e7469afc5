/*
 * Checks that votes for one poll are counted together, whether they are cast in the channel or in
 * its discussion group. The server is restarted between posting and voting, so the link between
 * the two copies has to come from the data folder.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { startLocalServer } from '.';
import { Api, type TlRequest } from './schema';

const ADA = '12025550101';
const BEN = '12025550102';

test('a poll in a channel and its copy in the discussion group share their votes, also after a restart', async () => {
  const dataFolder = mkdtempSync(join(tmpdir(), 'polls-'));
  const start = () => startLocalServer({ dataFolder, ports: 'none', log: () => undefined });
  // The variable is reassigned after the restart, so the cleanup stops whichever server is running
  // by then.
  let server = await start();
  onTestFinished(async () => {
    await server.stop();
    rmSync(dataFolder, { recursive: true });
  });
  const as = <Request extends TlRequest>(phone: string, request: Request) => server.control.runAs({ phone, request });
  const toPeer = ({ id, accessHash }: Api.Channel) =>
    new Api.InputPeerChannel({ channelId: id, accessHash: accessHash! });
  const vote = (phone: string, peer: Api.TypeInputPeer, msgId: number) =>
    as(phone, new Api.messages.SendVote({ peer, msgId, options: [Buffer.of(0)] }));

  const found = as(ADA, new Api.contacts.ResolveUsername({ username: 'harbour_news' }));
  const channel = toPeer(found.chats[0] as Api.Channel);
  // Each answer's option is its index as one byte, so the votes for `Buffer.of(0)` choose "Out".
  const answers = ['Out', 'In'].map((text, index) => new Api.PollAnswer({ text, option: Buffer.of(index) }));
  const media = new Api.InputMediaPoll({ poll: new Api.Poll({ id: 0n, question: 'Where to?', answers }) });
  const sending = new Api.messages.SendMedia({ peer: channel, media, message: '', randomId: 1n });
  const { updates } = as(ADA, sending) as Api.Updates;
  const { id } = (updates.at(-1) as Api.UpdateNewChannelMessage).message;

  await server.stop();
  server = await start();
  const { messages, chats } = as(BEN, new Api.messages.GetDiscussionMessage({ peer: channel, msgId: id }));
  const group = chats.find((chat) => 'megagroup' in chat && chat.megagroup) as Api.Channel;
  vote(BEN, toPeer(group), messages[0].id);
  // Ben has voted in the group and Ada votes in the channel, so a total of 2 shows that both
  // reached the same poll.
  expect(vote(ADA, channel, id)).toMatchObject({ updates: [{ results: { totalVoters: 2 } }] });
});
