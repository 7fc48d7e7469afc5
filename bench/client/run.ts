import { startClient } from '../../test/e2e/client';
import { measureChats } from './chats';
import { measureMessages } from './messages';
import { makeAccounts } from './openSubjects';
import { measurePayments } from './payments';
import { measureProfile } from './profile';
import { measureSettings } from './settings';
import { measureStickers } from './stickers';
import { measureStories } from './stories';
import { measureVoiceChat } from './voiceChat';
import { measureWaits } from './waits';

const PARTS = {
  waits: measureWaits,
  chats: measureChats,
  messages: measureMessages,
  stickers: measureStickers,
  settings: measureSettings,
  stories: measureStories,
  profile: measureProfile,
  payments: measurePayments,
  calls: measureVoiceChat,
};

/** What people wait for and what grows with the account, in the release build. Takes all of it, or only some parts: waits, chats, messages ... */
export async function run(names: string[]) {
  const client = await startClient('bench-client');
  const accounts = makeAccounts(client);
  for (const [name, measure] of Object.entries(PARTS)) {
    if (!names.length || names.includes(name)) await measure(accounts);
  }
  await client.stop();
}
