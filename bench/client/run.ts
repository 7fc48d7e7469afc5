import { startClient } from '../../test/e2e/client';
import { measureChats } from './chats';
import { measureMessages } from './messages';
import { type Accounts, makeAccounts } from './openSubjects';
import { measurePayments } from './payments';
import { measureProfile } from './profile';
import { measureSettings } from './settings';
import { measureStickers } from './stickers';
import { measureStories } from './stories';
import { measureVoiceChat } from './voiceChat';
import { measureWaits } from './waits';

/** How many times slower than this machine a cheap phone is. */
const SLOWDOWN = 4;

const PARTS: Record<string, (accounts: Accounts) => Promise<void>> = {
  waits: (accounts) => measureWaits(accounts),
  slowWaits: (accounts) => measureWaits(accounts, SLOWDOWN),
  chats: measureChats,
  messages: measureMessages,
  stickers: measureStickers,
  settings: measureSettings,
  stories: measureStories,
  profile: measureProfile,
  payments: measurePayments,
  calls: measureVoiceChat,
};

/** Speed and memory of the client in accounts of many sizes. Takes names of parts: waits, slowWaits, chats ... */
export async function run(names: string[]) {
  const client = await startClient('bench-client');
  const accounts = makeAccounts(client);
  for (const [name, measure] of Object.entries(PARTS)) {
    if (!names.length || names.includes(name)) await measure(accounts);
  }
  await client.stop();
}
