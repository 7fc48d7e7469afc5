/*
 * Runs the avatar picker in a real page, from choosing a file through the crop dialog to the
 * resulting picture. Both tests render into one shared container and share one `onChange` mock, so
 * each test is followed by a reset of both. The helpers stand for the user's steps, and `choose`
 * has to come before `confirm`, which needs an open dialog.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../../test/page';
import portrait from '../../../assets/pictures/monkey.png';
import Vexel, { loadImageElement, render } from '../../../framework';
import AvatarEditable from './AvatarEditable';
import '../../../styles/index.scss';

const container = document.body.appendChild(document.createElement('div'));
const onChange = vi.fn<(file: File) => void>();

afterEach(async () => {
  onChange.mockClear();
  render(undefined, container);
  // Waits for pending steps back in the browser's history, which would disturb the next test.
  await pageUpdated();
});

/**
 * An input takes its files only as a `FileList`, which a `DataTransfer` can build. The wait ends
 * when the crop area exists, which does not yet mean that the picture can be confirmed.
 */
async function choose(file: File) {
  const transfer = new DataTransfer();
  transfer.items.add(file);
  const input = container.querySelector('input')!;
  input.files = transfer.files;
  input.dispatchEvent(new Event('input', { bubbles: true }));
  await vi.waitFor(() => expect(document.querySelector('.cr-viewport')).not.toBeNull());
}

const isDialogOpen = () => Boolean(document.querySelector('.CropModal'));

async function confirm() {
  document
    .querySelector('.CropModal .confirm-button')
    ?.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, cancelable: true }));
  await pageUpdated();
}

test('shows the chosen picture even if the current one loads later', async () => {
  render(<AvatarEditable onChange={onChange} />, container);
  await pageUpdated();
  await choose(new File([await (await fetch(portrait)).blob()], 'portrait.png', { type: 'image/png' }));
  const getShown = () => container.querySelector('img')?.src;
  // Pressing has no effect until the picture is bound to the widget, so the press is repeated
  // until its result shows.
  await vi.waitFor(async () => {
    await confirm();
    expect(getShown()).toMatch('blob:');
  });

  const chosen = getShown();
  // Here the URL goes from undefined to a value, the case in which the cropped picture has to
  // stay.
  render(<AvatarEditable currentAvatarBlobUrl={portrait} onChange={onChange} />, container);
  await pageUpdated();
  expect(getShown()).toBe(chosen);
});

test('returns a square picture, and never that of the file chosen before', async () => {
  render(<AvatarEditable onChange={onChange} />, container);
  await pageUpdated();

  await choose(new File([await (await fetch(portrait)).blob()], 'portrait.png', { type: 'image/png' }));
  await vi.waitFor(async () => {
    await confirm();
    expect(onChange).toHaveBeenCalledOnce();
  });
  const [file] = onChange.mock.lastCall!;
  expect([file.name, file.type]).toEqual(['avatar.jpg', 'image/jpeg']);
  const { width, height } = await loadImageElement(URL.createObjectURL(file));
  expect([width, height]).toEqual([1024, 1024]);
  await vi.waitFor(() => expect(isDialogOpen()).toBe(false));

  vi.spyOn(console, 'error').mockReturnValue();
  // The text cannot be decoded as an image, so binding fails and the error is logged. Confirming
  // must then leave the dialog open and the call count at one, which shows that the first picture
  // is not returned again.
  await choose(new File(['no picture'], 'broken.png', { type: 'image/png' }));
  await vi.waitFor(() => expect(console.error).toHaveBeenCalled());
  await confirm();
  expect(isDialogOpen()).toBe(true);
  expect(onChange).toHaveBeenCalledOnce();
});
