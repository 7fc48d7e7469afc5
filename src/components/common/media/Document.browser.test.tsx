/*
 * Renders `Document` in a page and checks how file names are laid out, when files load
 * automatically, and what clicks do while loading, saving, warning and uploading. Before each test
 * the global state is rebuilt with a limit of 3 MB for automatic loading, and `downloadMedia` gets
 * an answer that never arrives. Tests render through `show`, click through `press` and read
 * started saves from the state with `countSaved`. Only `lastId` carries over from test to test.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, cancelApiProgress, getCalls } from '../../../../test/actions';
import { makeGlobal, makeMessage } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import { fetchMedia, getMediaFromMemory } from '../../../app/media';
import Vexel, { configureFramework } from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import '../../../actions/messages/selection/downloads';
import '../../../actions/settings/interface';
import { selectActiveDownloads, selectSettings } from '../../../global/selectors';
import Document from './Document';

configureFramework({ getMediaFromMemory, fetchMedia });

const MB = 1024 ** 2;
const CHAT_ID = makeMessage().chatId;
/**
 * Isn't reset between tests, so a message can't share its id, which is part of the media URL, with
 * a load that an earlier test left pending.
 */
let lastId = 0;

beforeAll(() => setUpTexts(false));
beforeEach(() => {
  // The promise never settles, so a load that has started stays in progress until a click stops
  // it.
  answerCalls({ downloadMedia: () => new Promise(() => {}) });
  const global = makeGlobal();
  const byKey = { ...global.settings.byKey, autoLoadFileMaxSizeMb: 3 };
  setGlobal({ ...global, settings: { ...global.settings, byKey } });
});

/**
 * The default size of 1 MB is below the limit of 3 MB. The default id is evaluated in each call
 * that omits it, so two files in one test differ.
 */
async function show(fileName: string, props: Partial<Parameters<typeof Document>[0]> = {}, size = MB, id = ++lastId) {
  const document = { id: '1', fileName, size, mimeType: 'application/octet-stream' };
  const message = makeMessage({ id, content: { document } });
  const page = renderInPage(<Document message={message} {...props} />);
  await pageUpdated();
  return page;
}

/**
 * A chat without downloads may have no entry in the state, which counts as 0.
 */
const countSaved = () => selectActiveDownloads(getGlobal(), CHAT_ID)?.ids?.length ?? 0;

/**
 * If the element is missing, `click` throws and the test fails here. The wait lets the component
 * render again before the next check.
 */
async function press(element: Element | null) {
  (element as HTMLElement).click();
  await pageUpdated();
}

test('the extension of a file stays visible after a long name', async () => {
  // The name contains two endings. Only `.exe` belongs in the separate element, while `.jpg` stays
  // in the part that may be cut off.
  const page = await show(`${'boats '.repeat(40)}.jpg .exe`);
  page.style.width = '300px';
  const ending = page.querySelector('.file-ending')!;
  expect(ending.textContent).toBe('.exe');
  // One pixel of tolerance absorbs fractional positions.
  expect(ending.getBoundingClientRect().right).toBeLessThanOrEqual(page.getBoundingClientRect().right + 1);
});

test.each(['bread.txt', 'a.download'])('a message is wide enough for the short file name %s', async (fileName) => {
  const page = await show(fileName);
  page.style.width = 'fit-content';
  // Text that is cut off has a `scrollWidth` above its `clientWidth`. In `a.download` the ending
  // is much longer than the rest, so both elements are measured.
  for (const { scrollWidth, clientWidth } of page.querySelectorAll('.file-name, .file-ending')) {
    expect(scrollWidth).toBe(clientWidth);
  }
});

test('a left-to-right file name stays in order in right-to-left languages', async () => {
  const page = await show('boats.zip');
  page.dir = 'rtl';
  // The range measures the letters themselves, since the box of the element could be wider. With a
  // precision of 0, the ending must start less than half a pixel from the end of the name.
  const ending = document.createRange();
  ending.selectNodeContents(page.querySelector('.file-ending')!);
  const nameBox = page.querySelector('.file-name')!.getBoundingClientRect();
  expect(ending.getBoundingClientRect().left).toBeCloseTo(nameBox.right, 0);
});

// The second string lists the letters as they appear on the screen from left to right, so Hebrew
// words are spelled backwards in it.
test.each([
  ['תמונה 1 final.pdf', 'final.pdf 1 הנומת'],
  ['תמונה final 1.pdf', 'final 1.pdf הנומת'],
  ['תמונה.pdf', 'pdf.הנומת'],
  ['final תמונה.pdf', 'final הנומת.pdf'],
  // An invisible mark reverses what follows it in a line, but not the ending.
  ['תמונה a\u202egpj.exe', 'gpj.exea\u202e הנומת'],
])('the letters of the file name %s are in the order of its scripts', async (fileName, fromLeftToRight) => {
  const page = await show(fileName);
  const letters = [...page.querySelectorAll('.file-name, .file-ending')].flatMap(({ firstChild: text }) =>
    [...(text?.textContent ?? '')].map((letter, index) => {
      // A range for each letter gives its position. `index` is a valid offset only because no
      // letter in these names takes two UTF-16 units.
      const range = document.createRange();
      range.setStart(text!, index);
      range.setEnd(text!, index + 1);
      return { letter, left: range.getBoundingClientRect().left };
    }),
  );
  letters.sort((a, b) => a.left - b.left);
  expect(letters.map(({ letter }) => letter).join('')).toBe(fromLeftToRight);
});

test('files up to the size in the settings load automatically', async () => {
  // One byte above the limit must not load. The expected list holds only the id of the second
  // file, whose size is exactly the limit, so a load of the first would fail the test.
  await show('a.zip', { canAutoLoad: true }, 3 * MB + 1);
  await show('a.zip', { canAutoLoad: true }, 3 * MB);
  const getLoaded = () => getCalls('downloadMedia').map(([{ url }]) => url);
  await vi.waitFor(() => expect(getLoaded()).toEqual([expect.stringContaining(`-${lastId}:`)]));
});

test('a click on a file that loads automatically stops it, and only the next click saves it', async () => {
  const page = await show('a.zip', { canAutoLoad: true });
  await vi.waitFor(() => expect(getCalls('downloadMedia')).toHaveLength(1));

  // The file is loading but not being saved, so this click only turns automatic loading off.
  await press(page.querySelector('.file-icon-container'));
  expect(cancelApiProgress).toHaveBeenCalledOnce();
  expect(countSaved()).toBe(0);

  await press(page.querySelector('.file-icon-container'));
  expect(countSaved()).toBe(1);
});

test('an SVG file is only saved after a warning, which the user can turn off', async () => {
  const page = await show('logo.SVGZ');
  // Rendered while the warning is still on. Its click below must save at once, which shows that
  // the setting is read at the time of the click.
  const otherPage = await show('mark.svg');
  await press(page.querySelector('.file-icon-container'));
  expect(countSaved()).toBe(0);

  const dialog = document.querySelector('.Modal.confirm')!;
  await press(dialog.querySelector('input'));
  // `click()` would not send the `mousedown` through which this button is pressed.
  dialog.querySelector('.confirm-dialog-button')!.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  await pageUpdated();
  expect(countSaved()).toBe(1);
  expect(selectSettings(getGlobal()).shouldWarnAboutSvg).toBe(false);

  await press(otherPage.querySelector('.file-icon-container'));
  expect(countSaved()).toBe(2);
});

test('a protected file can not be saved', async () => {
  const page = await show('a.zip', { isProtected: true });
  // Shows that the file was rendered, as the next check would also pass on an empty page.
  expect(page.querySelector('.file-icon')).not.toBeNull();
  expect(page.querySelector('.action-icon, [role=button]')).toBeNull();
});

test('the icon only shows short extensions', async () => {
  // Four letters are the most that fit. The eight of `manifest` leave the icon empty.
  expect((await show('a.xlsx')).querySelector('.file-icon.green')!.textContent).toBe('xlsx');
  expect((await show('a.manifest')).querySelector('.file-icon.default')!.textContent).toBe('');
});

test('the upload of a file can be cancelled', async () => {
  const onCancelUpload = vi.fn();
  const page = await show('a.zip', { uploadProgress: 0.5, onCancelUpload }, MB, 1.000001);
  // During an upload, the spinner takes the click instead of the icon around it.
  await press(page.querySelector('.ProgressSpinner'));
  expect(onCancelUpload).toHaveBeenCalledWith(expect.objectContaining({ id: 1.000001 }));
});

test('cancelling a warning discards the choice to turn it off', async () => {
  const page = await show('sail.svg');
  await press(page.querySelector('.file-icon-container'));
  const tick = document.querySelector<HTMLInputElement>('.Modal.confirm input')!;
  await press(tick);
  expect(tick.checked).toBe(true);
  const cancel = document.querySelector('.Modal.confirm .confirm-dialog-button:last-child')!;
  cancel.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
  await press(page.querySelector('.file-icon-container'));
  // Until a dialog is open again, the query gives `undefined`, and the poll tries again instead of
  // failing.
  await expect.poll(() => document.querySelector<HTMLInputElement>('.Modal.confirm.open input')?.checked).toBe(false);
});
