/*
 * Checks that the file of an unsent message can still be sent and shown once the page or window
 * that held it is gone. Both tests put a master tab into the global state, let the message go out,
 * and read the result from the recorded `sendMessage` calls. The passcode and the kept files
 * outlive a test, so both are cleared before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import filmUrl from '../../../localServer/seed/media/clip.mp4?url';
import { answerCalls, getCalls, startNextWorker } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab } from '../../../test/makers';
import { dropKeptFiles, findKeptFile } from '../../app/session/keptFiles';
import { forgetPasscode, setCurrentPasscode } from '../../app/session/passcode';
import { getActions, getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import { selectChatMessages } from '../../global/selectors';
import { hasUnkeptFiles } from './filesOnTheirWay';
import '.';
import '../chats';

const chat = makeChat({ id: '5' });
const getSentFiles = () => getCalls('sendMessage').map(([{ attachment }]) => attachment!.file);

beforeEach(async () => {
  answerCalls();
  forgetPasscode();
  await dropKeptFiles();
});

test('a film whose window has closed is sent with its preview, and stays visible meanwhile', async () => {
  const film = await (await fetch(filmUrl)).blob();
  // The addresses end with the id of a window that has no record in `byTabId`, so they count as
  // lost, although `file` itself is still a Blob. `bringFilesBack` then makes new addresses from
  // that Blob instead of looking for a kept file.
  const closedTabId = 1;
  const attachment = {
    file: new File([film], 'boats.mp4', { type: 'video/mp4' }),
    blobUrl: `blob:film#${closedTabId}`,
    previewBlobUrl: `blob:preview#${closedTabId}`,
    filename: 'boats.mp4',
    mimeType: 'video/mp4',
    size: film.size,
    quick: { width: 640, height: 360, duration: 8 },
  };
  const byTabId = { [readCurrentTabId()]: makeTab({ isMasterTab: true }) };
  const outbox = { 7: { chatId: chat.id, randomIds: ['7'], message: { attachment } } };
  // No action is called: the entry in the outbox is enough to start the sending.
  setGlobal(makeGlobal({ chats: [chat], byTabId, outbox }));

  await expect.poll(() => getCalls('sendMessage').length).toBe(1);
  const sent = getCalls('sendMessage')[0][0];
  const [message] = Object.values(selectChatMessages(getGlobal(), chat.id)!);
  const { blobUrl, thumbnail } = message.content.video!;
  expect([blobUrl, thumbnail?.dataUri]).toEqual([sent.attachment!.blobUrl, sent.attachment!.previewBlobUrl]);
  // Fetching proves that the new addresses work in this page; comparing strings alone wouldn't.
  expect((await (await fetch(blobUrl!)).blob()).size).toBe(film.size);
  expect((await (await fetch(thumbnail!.dataUri)).blob()).type).toBe('image/png');
});

// The test fills all but the last three bytes with zeros. With size 3 only 'end' is left, and with
// 2 ** 24 + 3 'end' starts exactly at byte 16,777,216.
test.each([
  ['a reload', undefined, 3],
  ['a reload with a passcode', '1234', 3],
  ['a reload with a passcode, in several parts', '1234', 2 ** 24 + 3],
])('an unsent file is kept after %s', async (_, passcode, size) => {
  if (passcode) await setCurrentPasscode(passcode);
  const byTabId = { [readCurrentTabId()]: makeTab({ isMasterTab: true }) };
  // `hasPasscode` has to agree with the key set above, because `keep` saves nothing if there is a
  // passcode without a key.
  setGlobal({ ...makeGlobal({ chats: [chat], byTabId }), passcode: { hasPasscode: Boolean(passcode) } });

  const file = new File([new Uint8Array(size - 3), 'end'], 'sketch.bin', { type: 'application/x-sketch' });
  const attachment = { file, blobUrl: 'blob:1', filename: file.name, mimeType: file.type, size };
  getActions().sendMessage({
    messageList: { chatId: chat.id, threadId: -1, type: 'thread' },
    attachments: [attachment],
  });
  // `keep` adds the key before its first await, so this already holds right after the action.
  expect(hasUnkeptFiles()).toBe(true);
  await vi.waitFor(() => expect(getSentFiles()).toEqual([file]));
  await expect.poll(hasUnkeptFiles).toBe(false);

  // The part of the outbox that is left after a reload.
  const outbox = JSON.parse(JSON.stringify(getGlobal().outbox));
  // The JSON round trip leaves no Blob in `outbox`, so the file can only come from the kept ones,
  // found by the key of its entry.
  startNextWorker();
  setGlobal({ ...getGlobal(), outbox });
  await vi.waitFor(() => expect(getSentFiles()).toHaveLength(2));
  const [, restored] = getSentFiles() as File[];
  expect(restored).toMatchObject({ name: file.name, type: file.type, size });
  expect(await restored.slice(-3).text()).toBe('end');

  // The message has been sent.
  setGlobal({ ...getGlobal(), outbox: {} });
  // Dropping the kept files isn't awaited by the code that starts it, hence the polling.
  await expect.poll(() => findKeptFile(Object.keys(outbox)[0])).toBeUndefined();
});
