import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Locator, Page } from 'playwright-core';
import { Api, type TlRequest } from '../../localServer/schema';
import { chooseFiles, findMessage, openChat } from '../../test/e2e/chats';
import { type Client, signInByLink, startClient } from '../../test/e2e/client';
import { SeededRandom } from '../../test/simulation/simulatedTime';
import { sleep } from '../client/subject';
import { DAMAGES, type DamagedFile, type Kind } from './damagedFiles';

const ADA = { phone: '+12025550101', username: 'ada_winter' };
const BEN = { phone: '+12025550102', name: 'Ben Harbor' };
const PART_SIZE = 512 * 1024;
const MAX_SILENCE_MS = 1000;
/** After this time, a page is given up. */
const MAX_WAIT_MS = 20_000;
const PATIENCE = { timeout: 3000 };
/** How often the page is asked while a file is open. */
const QUESTIONS = 10;
const QUESTION_PAUSE_MS = 60;

const folder = mkdtempSync(join(tmpdir(), 'parlevox-files-'));

/** Damaged videos, sounds, stickers and pictures of a stranger, opened in the client. Arguments: files COUNT SEED. */
export async function run([count = '400', seed = '1']: string[]) {
  const client = await startClient('bench-files');
  const kinds = Object.keys(DAMAGES) as Kind[];
  let page = await openClient(client);
  let openedCount = 0;
  let faultsCount = 0;
  for (let number = Number(seed); number < Number(seed) + Number(count); number++) {
    const kind = kinds[number % kinds.length];
    let { silence, isOpened } = await openFile(client, page, number, kind);
    if (isOpened) openedCount++;
    // Other programs can slow the machine down for a moment.
    if (silence > MAX_SILENCE_MS && silence < MAX_WAIT_MS) {
      ({ silence } = await openFile(client, page, number, kind));
    }
    if (silence <= MAX_SILENCE_MS) continue;

    faultsCount++;
    console.log(
      `Seed ${number}, a ${kind}: ${silence < MAX_WAIT_MS ? `${Math.round(silence)} ms` : 'the page is lost'}`,
    );
    if (silence < MAX_WAIT_MS) continue;
    await page.context().close();
    page = await openClient(client);
  }
  await client.stop();
  rmSync(folder, { recursive: true });
  console.log(
    `${count} files, of which ${openedCount} could be opened: ${faultsCount} kept the page from answering within a second.`,
  );
  if (faultsCount) process.exit(1);
}

async function openClient(client: Client) {
  const page = await signInByLink(client, ADA.phone);
  await openChat(page, BEN.name);
  return page;
}

/** Returns the longest time in which the page didn't answer while it opened the file. */
async function measureSilence(page: Page, opening: Promise<unknown>) {
  let longest = 0;
  let isOpening = true;
  void opening.then(() => {
    isOpening = false;
  });
  for (let question = 0; question < QUESTIONS || isOpening; question++) {
    const start = performance.now();
    const answer = page.evaluate('true').catch(() => sleep(MAX_WAIT_MS));
    await Promise.race([answer, sleep(MAX_WAIT_MS)]);
    longest = Math.max(longest, performance.now() - start);
    if (longest >= MAX_WAIT_MS) break;
    await sleep(QUESTION_PAUSE_MS);
  }
  return longest;
}

async function closeViewer(page: Page) {
  const viewer = page.locator('#MediaViewer');
  if (!(await viewer.isVisible())) return;
  await viewer.getByRole('button', { name: 'Close', exact: true }).click();
  await viewer.waitFor({ state: 'detached' });
}

/** Sends a file to the page and opens it there. `silence` is the longest time in which the page didn't answer. */
async function openFile(client: Client, page: Page, number: number, kind: Kind) {
  const file = DAMAGES[kind](new SeededRandom(number));
  const caption = `File ${number}, ${Date.now()}`;
  send(client, file, caption);
  const opening = OPENERS[kind](page, findMessage(page, caption), file).then(
    () => true,
    () => false,
  );
  const silence = await measureSilence(page, opening);
  if (silence >= MAX_WAIT_MS) return { silence, isOpened: true };
  await closeViewer(page);
  return { silence, isOpened: await opening };
}

const OPENERS: Record<Kind, (page: Page, message: Locator, file: DamagedFile) => Promise<unknown>> = {
  async video(_page, message) {
    // While the video is loading, a click would cancel that.
    await message.locator('.Video video').waitFor({ state: 'attached', ...PATIENCE });
    await message.locator('.Video').click(PATIENCE);
  },
  picture: (_page, message) => message.locator('.File img').first().click(PATIENCE),
  // Stickers move as soon as they are in sight.
  sticker: (_page, message) => message.waitFor(PATIENCE),
  /** Plays the sound, and sends it on as a file of the user's own. */
  async sound(page, message, { bytes, mimeType }) {
    await message.getByRole('button', { name: 'Play audio' }).click(PATIENCE);
    // If the test passed on the contents, that would keep the page busy itself.
    const path = join(folder, mimeType === 'audio/mpeg' ? 'sound.mp3' : 'sound.m4a');
    writeFileSync(path, bytes);
    await chooseFiles(page, 'File', path);
    await page.keyboard.press('Escape');
  },
};

function send({ messenger: { control } }: Client, { bytes, mimeType, attributes }: DamagedFile, caption: string) {
  const runAsBen = <Request extends TlRequest>(request: Request) => control.runAs({ phone: BEN.phone, request });
  const { users } = runAsBen(new Api.contacts.ResolveUsername({ username: ADA.username }));
  const { id: userId, accessHash } = users[0] as Api.User;
  const peer = new Api.InputPeerUser({ userId, accessHash: accessHash! });
  const fileId = BigInt(Date.now());
  const parts = Math.ceil(bytes.length / PART_SIZE);
  for (let filePart = 0; filePart < parts; filePart++) {
    const part = bytes.subarray(filePart * PART_SIZE, (filePart + 1) * PART_SIZE);
    runAsBen(new Api.upload.SaveFilePart({ fileId, filePart, bytes: part }));
  }
  const file = new Api.InputFile({ id: fileId, parts, name: 'file', md5Checksum: '' });
  const media = new Api.InputMediaUploadedDocument({ file, mimeType, attributes });
  runAsBen(new Api.messages.SendMedia({ peer, media, message: caption, randomId: fileId }));
  // Stickers don't show their text.
  runAsBen(new Api.messages.SendMessage({ peer, message: `${caption} sent`, randomId: fileId + 1n }));
}
