/*
 * Runs the composer in a real browser and follows files from paste, drop or file input to the
 * `sendMessage` calls they cause. The first tests call the functions that prepare and collect
 * files directly. The others render a composer with `openComposer`, dispatch a paste event and
 * then work with the dialog as a user would. Reading and encoding files is asynchronous, so
 * results are polled for instead of being checked right after an action.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import songUrl from '../../../../localServer/seed/media/song.mp3?url';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeTab } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import '../../../actions';
import '../../../actions/signedIn';
import { selectTabRecord } from '../../../global/selectors';
import { ExposedPromise } from '../../../shared/schedulers';
import type { AppAttachment, AppChatBannedRights } from '../../../shared/types';
import '../../main/bundles/extra';
import { finishPhoto, prepareAttachment } from '../../../app/media/prepareAttachment';
import Composer from '../Composer';
import { collectDroppedFiles } from './collectDroppedFiles';
import { DropAreaState } from './dropAreaState';
import '../../../styles/index.scss';
import '../../main/bundles';

const CHAT = '-1001';

async function makePicture(width: number, height: number, type = 'image/png') {
  const canvas = new OffscreenCanvas(width, height);
  // Some browsers refuse to encode an `OffscreenCanvas` that has never had a context, so one is
  // requested although nothing is drawn.
  canvas.getContext('2d');
  const name = `picture.${type.slice('image/'.length)}`;
  if (type !== 'image/gif') return new File([await canvas.convertToBlob({ type })], name, { type });
  // Browsers can't create GIF files, but they read the size from the header.
  const size = [width & 255, width >> 8, height & 255, height >> 8];
  // Width and height are written with the low byte first. A width of 3000 becomes 184 and 11,
  // since 11 × 256 + 184 = 3000. Two bytes hold sizes up to 65535.
  const head = [71, 73, 70, 56, 57, 97, ...size, 128, 0, 0, 0, 0, 0, 255, 255, 255];
  return new File([new Uint8Array([...head, 44, 0, 0, 0, 0, 1, 0, 1, 0, 0, 2, 2, 68, 1, 0, 59])], name, { type });
}

/**
 * Passes undefined through, so that a row of the table below can expect that no smaller copy was
 * made.
 */
async function readSize(picture: Blob | undefined) {
  if (!picture) return undefined;
  const { width, height } = await createImageBitmap(picture);
  return [width, height];
}

// The rows sit around the limits. 3000 × 100 has a ratio of 30 and must become a file, while 1000
// × 50 has a ratio of exactly 20 and must not. 2000 × 1500 is scaled by 0.64 to 1280 × 960. The
// GIF gets no copy although it's larger than that.
test.each([
  ['image/png', 3000, 100, undefined, true],
  ['image/png', 2000, 1500, [1280, 960], undefined],
  ['image/jpeg', 1000, 50, undefined, undefined],
  ['image/gif', 3000, 2000, undefined, undefined],
] as const)('a picture (%s) of %i × %i is prepared for sending', async (type, width, height, copySize, asFile) => {
  const { filename, quick, compressedFile, shouldSendAsFile } = await finishPhoto(
    await prepareAttachment('a.b.jpeg', await makePicture(width, height, type)),
  );
  // Only the last extension is replaced, and only for JPEG files. The PNG and GIF rows keep the
  // name they were given, even though it doesn't fit their type.
  expect(filename).toBe(type === 'image/jpeg' ? 'a.b.jpg' : 'a.b.jpeg');
  expect(quick).toEqual(asFile ? undefined : { width, height });
  expect(await readSize(compressedFile)).toEqual(copySize);
  expect(shouldSendAsFile).toBe(asFile);
});

test('unreadable media are sent as files, and voice messages are not treated as music', async () => {
  const broken = (type: string) => new Blob(['?'], { type });
  expect(await prepareAttachment('a.png', broken('image/png'))).toMatchObject({ shouldSendAsFile: true });
  expect(await prepareAttachment('a.mp4', broken('video/mp4'))).toMatchObject({ shouldSendAsFile: true });
  // Each byte could begin a piece of sound, which would keep the reader of names and durations busy for minutes.
  const endless = new Blob([new Uint8Array(8_000_000).fill(255)], { type: 'audio/mpeg' });
  // Both sounds must still come back as audio with a duration of 0, not as an error or a plain
  // file. The endless one also has to finish within the time limit of the test.
  for (const sound of [endless, broken('audio/mpeg')]) {
    expect(await prepareAttachment('a.mp3', sound)).toMatchObject({ audio: { duration: 0 } });
  }
  const song = await fetch(songUrl).then((response) => response.blob());
  expect(await prepareAttachment('a.mp3', song)).toMatchObject({ audio: { title: 'Five Steps Up' } });
  const voice = { duration: 1, waveform: [] };
  expect((await prepareAttachment('a.ogg', broken('audio/ogg'), { voice })).audio).toBeUndefined();
});

// The entries imitate the callback style of the browser's file system API. The 250 files lie two
// folders deep, so the search has to descend more than once.
test('all files of a dropped folder are found and sorted, though browsers list only a hundred at a time', async () => {
  const makeEntry = (index: number) => ({
    name: `${index}.txt`,
    isFile: true,
    file: (resolve: (file: File) => void) => resolve(new File(['a'], `${index}.txt`)),
  });
  const makeFolder = (children: object[]) => ({
    isDirectory: true,
    // `splice` removes what it returns, so successive calls give 100, 100, 50 and then 0 entries.
    // The empty answer is what ends the reading loop.
    createReader: () => ({ readEntries: (resolve: (entries: object[]) => void) => resolve(children.splice(0, 100)) }),
  });
  // For a folder, `getAsFile` returns a file too, and it must not appear in the result. The object
  // has no `files` list, which is only read when `items` is empty.
  const transferOf = (entry: object) =>
    ({ items: [{ kind: 'file', webkitGetAsEntry: () => entry, getAsFile: () => new File(['?'], 'folder') }] }) as never;

  // The files are listed from 249 down to 0, so the expected order can only come from sorting. It
  // has to compare numbers, since plain text order would put 10.txt before 2.txt.
  const files = Array.from({ length: 250 }, (_, index) => makeEntry(249 - index));
  const found = await collectDroppedFiles(transferOf(makeFolder([makeFolder(files)])));
  expect(found?.map(({ name }) => name)).toEqual(Array.from({ length: 250 }, (_, index) => `${index}.txt`));
  // With folders skipped no source is left, and the result is undefined instead of an empty array.
  expect(await collectDroppedFiles(transferOf(makeFolder([makeEntry(1)])), true)).toBeUndefined();
});

/**
 * A right that is set to true in `bannedRights` is forbidden in the chat. `more` is spread last,
 * so it can replace the chats and tabs that are set up here.
 */
async function openComposer(bannedRights: AppChatBannedRights = {}, more: Parameters<typeof makeGlobal>[0] = {}) {
  const messageLists = [{ chatId: CHAT, threadId: -1, type: 'thread' as const }];
  const tab = makeTab({ isMasterTab: true, messageLists });
  const chat = makeChat({ id: CHAT, defaultBannedRights: bannedRights });
  setGlobal(makeGlobal({ chats: [chat], byTabId: { [tab.id]: tab }, ...more }));
  renderInPage(
    <Composer
      chatId={CHAT}
      threadId={-1}
      messageListType="thread"
      isReady
      dropAreaState={DropAreaState.None}
      onDropHide={() => {}}
    />,
  );
  await pageUpdated();
}

const paste = (...files: File[]) => pasteWithHtml('', ...files);

/**
 * The plain text is put on the clipboard even when there are files. Several tests rely on it to
 * see whether the text was inserted, kept back or dropped.
 */
function pasteWithHtml(html: string, ...files: File[]) {
  const clipboardData = new DataTransfer();
  for (const file of files) clipboardData.items.add(file);
  clipboardData.setData('text/plain', 'beside them');
  clipboardData.setData('text/html', html);
  const input = document.getElementById('editable-message-text')!;
  input.focus();
  // A dispatched paste event doesn't change the page by itself, so any text that shows up in the
  // input was inserted by the composer's own handler.
  input.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
}

/**
 * The `open` class is part of the selector, so a dialog that is still in the page without that
 * class doesn't count.
 */
const findModal = () => document.querySelector('.AttachmentModal.open');
const waitForModal = () => vi.waitFor(() => expect(findModal()).toBeTruthy());
const readInput = () => document.getElementById('editable-message-text')!.textContent;
const readSent = () => getCalls('sendMessage').map(([message]) => message);

/**
 * Opens the menu of the dialog and clicks the item whose whole text equals `text`, so a partial
 * text finds nothing.
 */
async function choose(text: string) {
  await userEvent.click(document.querySelector('.AttachmentModal .DropdownMenu > .Button')!);
  const items = Array.from(document.querySelectorAll('.AttachmentModal .MenuItem'));
  await userEvent.click(items.find(({ textContent }) => textContent === text)!);
  await pageUpdated();
}

beforeAll(() => setUpTexts(false));
beforeEach(() => answerCalls());

// The caption is begun in the composer and finished in the dialog, which shows that the draft
// moves along. It goes with the first message only. The spoiler is chosen for both files, but
// `withSpoiler` leaves it undefined for a GIF.
test('a picture and a GIF are sent with one caption, and only the picture has a spoiler', async () => {
  await openComposer();
  await userEvent.keyboard('Two');
  paste(await makePicture(100, 100), await makePicture(10, 10, 'image/gif'));
  await waitForModal();
  await choose('Hide with Spoiler');
  await userEvent.click(document.getElementById('editable-message-text-modal')!);
  await userEvent.keyboard(' of them{Enter}');
  await expect.poll(readSent).toHaveLength(2);
  expect(readSent().map(({ text }) => text)).toEqual(['Two of them', undefined]);
  expect(readSent().map(({ attachment }) => attachment?.shouldSendAsSpoiler)).toEqual([true, undefined]);
  expect(await readSize(readSent()[0].attachment?.file)).toEqual([100, 100]);
  expect(readInput()).toBe('');
});

test('the dialog opens while large photos are still being made smaller, and sends them when they are ready', async () => {
  // Photos are made smaller by a worker, so that the page isn't blocked.
  const { postMessage } = Worker.prototype;
  const answer = new ExposedPromise();
  // Holds back each message to a worker until `answer` is resolved, then passes it to the real
  // method, which was saved before the spy replaced it. A normal function is needed here, because
  // `this` has to be the worker.
  const post = vi.spyOn(Worker.prototype, 'postMessage').mockImplementation(async function (this: Worker, message) {
    await answer.promise;
    postMessage.call(this, message);
  });
  await openComposer();
  paste(await makePicture(2000, 1500));
  await waitForModal();
  await userEvent.click(document.querySelector('.attachment-send')!);
  await pageUpdated();
  // The send button has been pressed, but nothing may go out until the smaller picture exists.
  expect(readSent()).toEqual([]);

  answer.resolve();
  await expect.poll(readSent).toHaveLength(1);
  post.mockRestore();
  expect(await readSize(readSent()[0].attachment?.file)).toEqual([1280, 960]);
});

test('the preview of a small picture stays available while the picture is sent', async () => {
  await openComposer();
  paste(await makePicture(20, 20));
  await waitForModal();
  await userEvent.click(document.getElementById('editable-message-text-modal')!);
  await userEvent.keyboard('{Enter}');
  await expect.poll(readSent).toHaveLength(1);
  const { blobUrl, previewBlobUrl } = readSent()[0].attachment!;
  // Fetching a blob URL that was revoked is rejected, so this fails if either URL is released when
  // the attachments are handed over.
  for (const url of [blobUrl, previewBlobUrl!]) expect((await fetch(url)).ok).toBe(true);
});

test('a picture is only a rendering if words were copied with it', async () => {
  await openComposer();
  // The words in the table cells make the text win over the picture. In the second paste neither
  // the style rules nor the `alt` text may count as words, so there the picture is attached.
  pasteWithHtml('<style>td {}</style><table><td>beside</td><td>them</td></table>', await makePicture(10, 10));
  // Waiting for the text first matters. Right after the paste the dialog would be missing in any
  // case, and the next check would prove nothing.
  await expect.poll(readInput).toBe('beside them');
  expect(findModal()).toBeFalsy();
  pasteWithHtml('<style>img {}</style><img src="x" alt="A lamp">', await makePicture(10, 10));
  await waitForModal();
});

test('files that are pasted right after others are added to them', async () => {
  await openComposer();
  // The second paste comes before the first file has been read, so it must neither replace that
  // file nor get lost.
  for (const name of ['a.txt', 'b.txt']) paste(new File(['a'], name));
  await waitForModal();
  await expect.poll(() => document.querySelectorAll('.attachment-preview')).toHaveLength(2);
  await userEvent.click(document.querySelector('.attachment-send')!);
  await expect.poll(() => readSent().map(({ attachment }) => attachment?.filename)).toEqual(['a.txt', 'b.txt']);
});

test('files are sent even if Enter is pressed in the moment in which the dialog appears', async () => {
  await openComposer();
  // The observer runs as soon as the dialog's element is added, earlier than polling could notice
  // it. It disconnects first, so that Enter is pressed only once, on whichever element has the
  // focus at that moment.
  const observer = new MutationObserver(() => {
    if (!document.querySelector('.AttachmentModal')) return;
    observer.disconnect();
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  });
  observer.observe(document.body, { childList: true, subtree: true });
  paste(new File(['a'], 'a.txt'));
  await expect.poll(readSent).toHaveLength(1);
});

test('pictures can be sent as files, and this choice is remembered', async () => {
  await openComposer();
  paste(await makePicture(100, 100));
  await waitForModal();
  await choose('Send as File');
  await userEvent.click(document.querySelector('.attachment-send')!);
  await expect.poll(readSent).toHaveLength(1);
  const { attachment } = readSent()[0] as { attachment: AppAttachment };
  expect(attachment).toMatchObject({ mimeType: 'image/png', shouldSendAsFile: true });
  // The original PNG has to be sent here, not a compressed JPEG.
  expect(attachment.file.type).toBe('image/png');
  expect(getGlobal().attachmentSettings).toEqual({ shouldCompress: false, shouldSendGrouped: true });
});

test('choosing files as documents does not affect the next pasted picture', async () => {
  const transfer = new DataTransfer();
  transfer.items.add(await makePicture(10, 10));
  // Replaces the system's file dialog, which a test can't operate. Clicks on inputs hand over the
  // prepared file at once, while clicks on buttons and menu items work as usual.
  const press = vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    this.files = transfer.files;
    this.dispatchEvent(new Event('change'));
  });
  const readTitle = () => document.querySelector('.AttachmentModal.open .modal-title')?.textContent;

  await openComposer();
  document.getElementById('attach-menu-button')!.click();
  await pageUpdated();
  document.querySelector<HTMLElement>('#attach-menu-controls .icon-document')!.click();
  await expect.poll(readTitle).toBe('Send File');
  press.mockRestore();
  await userEvent.keyboard('{Escape}');
  // The suggestion to send as a file is cleared when the list of attachments becomes empty, so the
  // dialog must be closed before the next paste.
  await expect.poll(findModal).toBeNull();

  paste(await makePicture(10, 10));
  await expect.poll(readTitle).toBe('Send Photo');
});

test('if pasted files are removed, the text that was pasted with them is inserted', async () => {
  await openComposer();
  paste(await makePicture(10, 10));
  await waitForModal();
  await userEvent.keyboard('{Escape}');
  await expect.poll(readInput).toBe('beside them');
});

test('files that the group does not allow are not attached, but their text is pasted', async () => {
  // Both rights have to be banned. If only photos were, the picture could still be attached as a
  // file.
  await openComposer({ sendPhotos: true, sendDocs: true });
  paste(await makePicture(10, 10));
  await expect.poll(() => selectTabRecord(getGlobal()).notifications).toHaveLength(1);
  expect(findModal()).toBeNull();
  await expect.poll(readInput).toBe('beside them');
});

test('files that are empty or too large are left out and named, and the others are attached', async () => {
  // This lowers the limit to 512 KB, so a file of 600,000 bytes is already too large and the test
  // needs no huge data.
  await openComposer({}, { appConfig: { limits: { uploadMaxFileparts: [1, 1] } } as never });
  const large = new File([new Uint8Array(600_000)], 'film.txt');
  // Removes the invisible character that `listNames` puts before each dot, so that the names can
  // be compared as plain text.
  const readNotices = () =>
    selectTabRecord(getGlobal()).notifications.map(({ message }) => message.replaceAll('\u2060', ''));

  paste(new File([], 'empty.txt'), large, new File(['a'], 'a.txt'), new File(['b'], 'b.txt'));
  await expect.poll(() => document.querySelector('.AttachmentModal.open')?.textContent).toContain('Send 2 Files');
  expect(readNotices().sort()).toEqual([
    "Empty files can't be sent: empty.txt",
    "Files over 512 KB can't be sent: film.txt",
  ]);

  // When no file is left to attach, the dialog about the limit opens instead of a notice.
  paste(large);
  await expect.poll(() => selectTabRecord(getGlobal()).limitReachedModal?.limit).toBe('uploadMaxFileparts');
});

test('text can not be pasted where only files are allowed', async () => {
  await openComposer({ sendPlain: true });
  paste();
  // There is no change to wait for, so the page gets time to handle the paste before the input is
  // checked.
  await pageUpdated();
  expect(readInput()).toBe('');
});
