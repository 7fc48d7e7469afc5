import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls, startNextWorker } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab } from '../../../test/makers';
import { dropKeptFiles, findKeptFile } from '../../app/session/keptFiles';
import { forgetPasscode, setCurrentPasscode } from '../../app/session/passcode';
import { getActions, getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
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

test.each([
  ['a reload', undefined, 3],
  ['a reload with a passcode', '1234', 3],
  ['a reload with a passcode, in several parts', '1234', 2 ** 24 + 3],
])('an unsent file is kept after %s', async (_, passcode, size) => {
  if (passcode) await setCurrentPasscode(passcode);
  const byTabId = { [readCurrentTabId()]: makeTab({ isMasterTab: true }) };
  setGlobal({ ...makeGlobal({ chats: [chat], byTabId }), passcode: { hasPasscode: Boolean(passcode) } });

  const file = new File([new Uint8Array(size - 3), 'end'], 'sketch.bin', { type: 'application/x-sketch' });
  const attachment = { file, blobUrl: 'blob:1', filename: file.name, mimeType: file.type, size };
  getActions().sendMessage({
    messageList: { chatId: chat.id, threadId: -1, type: 'thread' },
    attachments: [attachment],
  });
  expect(hasUnkeptFiles()).toBe(true);
  await vi.waitFor(() => expect(getSentFiles()).toEqual([file]));
  await expect.poll(hasUnkeptFiles).toBe(false);

  // The part of the outbox that is left after a reload.
  const outbox = JSON.parse(JSON.stringify(getGlobal().outbox));
  startNextWorker();
  setGlobal({ ...getGlobal(), outbox });
  await vi.waitFor(() => expect(getSentFiles()).toHaveLength(2));
  const [, restored] = getSentFiles() as File[];
  expect(restored).toMatchObject({ name: file.name, type: file.type, size });
  expect(await restored.slice(-3).text()).toBe('end');

  // The message has been sent.
  setGlobal({ ...getGlobal(), outbox: {} });
  await expect.poll(() => findKeptFile(Object.keys(outbox)[0])).toBeUndefined();
});
