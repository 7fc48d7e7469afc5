/*
 * Runs the sign-in screens in a real browser with the real settings and sign-in actions, while
 * calls get prepared answers. Each test renders a screen over a fresh global state, then types or
 * changes that state, and polls the page because rendering follows later. QR codes are checked by
 * drawing them on a canvas and decoding them.
 */
import '../../styles/index.scss';
import jsQR from 'jsqr';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeGlobal } from '../../../test/makers';
import { pageUpdated, renderInPage } from '../../../test/page';
import Vexel, { type VirtualElement } from '../../framework';
import { getGlobal, setGlobal } from '../../global';
import type { GlobalState } from '../../global/types';
import '../../actions/settings';
import '../../actions/session/signIn';
import Auth from './Auth';
import AuthCode from './AuthCode';
import AuthPassword from './AuthPassword';
import AuthPhoneNumber from './AuthPhoneNumber';
import AuthQrCode from './AuthQrCode';

/**
 * Canada and the United States share the code 1, and only Canada lists prefixes, so 416 leads to
 * Canada and 202 to the United States. The British pattern has groups of four and six digits,
 * which gives '+44 2079 460958'.
 */
const COUNTRIES = [
  { iso2: 'CA', defaultName: 'Canada', countryCode: '1', prefixes: ['204', '416'], patterns: ['XXX XXX XXXX'] },
  { iso2: 'GB', defaultName: 'United Kingdom', countryCode: '44', patterns: ['XXXX XXXXXX'] },
  { iso2: 'US', defaultName: 'United States', countryCode: '1', patterns: ['XXX XXX XXXX'] },
];

beforeEach(() => {
  answerCalls({ fetchNearestCountry: () => 'US' });
  setGlobal(makeGlobal());
});

/**
 * The state is set before rendering, so the first render of the screen already sees it.
 */
function show(screen: VirtualElement, state: Partial<GlobalState>) {
  change(state);
  return renderInPage(screen);
}

/**
 * Replaces the given top-level keys whole and keeps the others, so a test can go on from the state
 * it has reached.
 */
function change(state: Partial<GlobalState>) {
  setGlobal({ ...getGlobal(), ...state });
}

// Each row holds the keys typed after End, then the number and the country expected. In the row
// with ArrowLeft, five steps back from the end of '+1 202 555 0101' put the caret behind '555'.
// Backspace and '67' make that '5567', so the digits regroup as '202 556 70101', and the surplus
// digit stays in the last group.
test.each([
  ['the country where the user seems to be', '2025550101', '+1 202 555 0101', 'United States'],
  ['another country', '{Control>}a{/Control}+442079460958', '+44 2079 460958', 'United Kingdom'],
  ['a whole number behind the calling code', '+442079460958', '+44 2079 460958', 'United Kingdom'],
  ['digits in front of the calling code', '{Home}2025550101', '+1 202 555 0101', 'United States'],
  ['countries that share a calling code', '4165550101', '+1 416 555 0101', 'Canada'],
  [
    'a digit in the middle, and what follows it',
    '2025550101{ArrowLeft>5/}{Backspace}67',
    '+1 202 556 70101',
    'United States',
  ],
  ['digits after a way back with Tab', '{Shift>}{Tab}{/Shift}{Tab}2025550101', '+1 202 555 0101', 'United States'],
  ['a letter', '202a5', '+1 202 5', 'United States'],
  ['a calling code that goes', '2{Backspace>3/}', '+', ''],
])('the field for the number handles %s', async (_what, keys, number, country) => {
  const page = show(<AuthPhoneNumber />, {
    authState: 'authorizationStateWaitPhoneNumber',
    connectionState: 'connectionStateReady',
    countryList: { phoneCodes: COUNTRIES, general: [] },
  });
  const field = page.querySelector<HTMLInputElement>('#sign-in-phone-number')!;
  // The calling code comes from the prepared answer 'US'. It must be there before typing, because
  // the keys in the rows start from '+1 '.
  await expect.poll(() => field.value).toBe('+1 ');

  await userEvent.click(field);
  await userEvent.keyboard(`{End}${keys}`);
  await expect.poll(() => page.querySelector<HTMLInputElement>('#sign-in-phone-code')!.value).toBe(country);
  expect(field.value).toBe(number);
});

// Anguilla comes first in the list, and its code 1264 begins with 1, so '+1' gives the expected
// number only if an exact code wins over a longer one. The number at the start belongs to
// Anguilla, so each row has to change the country.
test.each([
  ['a word of its name', 'king', '+44 '],
  ['its calling code', '+44', '+44 '],
  ['its two letters', 'gb', '+44 '],
  ['a calling code that others only begin with', '+1', '+1 '],
])('a country is found by %s', async (_what, query, number) => {
  const page = show(<AuthPhoneNumber />, {
    authPhoneNumber: '+12645550101',
    countryList: {
      phoneCodes: [{ iso2: 'AI', defaultName: 'Anguilla', countryCode: '1264' }, ...COUNTRIES],
      general: [],
    },
  });
  // The field for the number receives the focus when the screen has opened.
  await expect.poll(() => document.activeElement?.id).toBe('sign-in-phone-number');
  await userEvent.fill(page.querySelector('#sign-in-phone-code')!, query);
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => page.querySelector<HTMLInputElement>('#sign-in-phone-number')!.value).toBe(number);
});

test('a number that was typed before the countries are loaded is formatted afterwards', async () => {
  const page = show(<AuthPhoneNumber />, { connectionState: 'connectionStateConnecting' });
  const field = page.querySelector<HTMLInputElement>('#sign-in-phone-number')!;
  await userEvent.fill(field, '+442079460958');
  // The nearest country arrives together with the list, and the typed +44 must win over it.
  change({ authNearestCountry: 'US', countryList: { phoneCodes: COUNTRIES, general: [] } });
  await expect.poll(() => field.value).toBe('+44 2079 460958');
});

test('a pasted code is sent at once without its separators, and new input clears the error', async () => {
  const page = show(<AuthCode />, {});
  const field = page.querySelector<HTMLInputElement>('#sign-in-code')!;
  // Like a paste, the whole text arrives in one input event. The separators go, and the sixth
  // digit is cut off.
  field.value = '12-34 56';
  field.dispatchEvent(new InputEvent('input', { bubbles: true }));
  expect(field.value).toBe('12345');
  // Checked without polling, because the code has to be sent while the input event is handled, and
  // only once.
  expect(getCalls('provideAuthCode')).toEqual([['12345']]);

  change({ authError: 'Invalid code.', authIsLoading: false });
  await expect.poll(() => page.querySelector('label')!.textContent).toBe('Invalid code.');
  // The error is announced at once, and the field keeps its name for screen readers.
  await expect.poll(() => document.querySelector('[role="log"]')!.textContent).toBe('Invalid code.');
  expect(field.ariaLabel).toBe('Code');
  // The next digit replaces the wrong code.
  await userEvent.keyboard('6');
  expect(field.value).toBe('6');
  expect(getGlobal().authError).toBeUndefined();
});

test('a password can be sent even if it is filled in as soon as the field appears', async () => {
  const page = show(<AuthPassword />, {});
  const field = page.querySelector<HTMLInputElement>('#sign-in-password')!;
  // Nothing is awaited between rendering and this input, so the event can come before the effects
  // of the screen have run.
  field.value = 'secret';
  field.dispatchEvent(new InputEvent('input', { bubbles: true }));
  await pageUpdated();
  expect(page.querySelector('[type=submit]')).not.toBeNull();
});

test('the QR code shows the latest token, and stays while the client is offline', async () => {
  const page = show(<AuthQrCode />, {
    connectionState: 'connectionStateReady',
    authQrCode: { token: '--__AQ', expires: 0 },
  });
  const findPicture = () => page.querySelector('.qr-container > svg');
  await expect.poll(findPicture).toBeTruthy();
  // Kept for the comparison at the end, which shows that a new token changes this element instead
  // of replacing it.
  const picture = findPicture()!;
  expect(await readQrCode(picture)).toBe('vx://login?token=--__AQ');

  change({ connectionState: 'connectionStateConnecting', authQrCode: { token: 'unheard', expires: 0 } });
  // The picture is expected to stay the same, so a poll would pass at once. Waiting for an update
  // first gives a wrong redraw the chance to happen.
  await pageUpdated();
  expect(await readQrCode(picture)).toBe('vx://login?token=--__AQ');

  change({ connectionState: 'connectionStateReady', authQrCode: { token: 'next', expires: 0 } });
  await expect.poll(() => readQrCode(findPicture()!)).toBe('vx://login?token=next');
  expect(findPicture()).toBe(picture);
});

test('without a way to the servers, the page says so, and the number can already be entered', async () => {
  // Only timeouts are faked, so the wait can be skipped while promises and frames run as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const page = show(<Auth />, {});
  // The screen has to be there before the clock moves, or its timer would start too late to run
  // out.
  await expect.poll(() => page.querySelector('.qr-loading')).toBeTruthy();
  // As long as the wait in useIsOffline.
  await vi.advanceTimersByTimeAsync(5000);
  await expect.poll(() => page.querySelector('[role=status]')?.textContent).toBe('WaitingForNetwork');
  // From here on nothing advances a fake clock, so timeouts of the next screen need real time.
  vi.useRealTimers();
  await userEvent.click(page.querySelector('.Button')!);
  const findField = () => page.querySelector<HTMLInputElement>('#sign-in-phone-number');
  await expect.poll(findField).toBeTruthy();
  await userEvent.fill(findField()!, '+442079460958');
  await expect.poll(() => page.querySelector('[type=submit]')).toBeTruthy();
});

/**
 * Returns the text in the picture, or undefined if jsQR finds no code in it.
 */
async function readQrCode(picture: Element) {
  const image = new Image();
  // An image can't load a DOM element, so the SVG goes through a data URL. Escaping keeps
  // characters such as '#' from cutting that URL short.
  image.src = `data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(picture))}`;
  // Before decoding has finished, the image has no size to read and nothing to draw.
  await image.decode();

  const { width, height } = image;
  const context = new OffscreenCanvas(width, height).getContext('2d')!;
  context.drawImage(image, 0, 0);
  return jsQR(context.getImageData(0, 0, width, height).data, width, height)?.data;
}
