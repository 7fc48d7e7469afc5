/*
 * Tests the username field in a browser page. The imported action modules handle what the field
 * triggers, so a check can be followed up to the recorded server call. The tests type or fill in a
 * text, then compare what the field shows with what it reports to `onChange`.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeGlobal } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import '../../../actions/management/publicLinks';
import '../../../actions/settings';
import Vexel from '../../../framework';
import { setGlobal } from '../../../global';
import UsernameInput from './UsernameInput';

beforeAll(() => setUpTexts(false));
beforeEach(() => {
  answerCalls();
  setGlobal(makeGlobal());
});
// Restores the timers even if the test that fakes them fails.
afterEach(() => vi.useRealTimers());

/**
 * Shared by the tests and not cleared between them. A test that expects no call has to clear it
 * first.
 */
const onChange = vi.fn();
const getField = () => document.querySelector('input')!;

// The columns are the case, `asLink`, the typed text, the text shown afterwards and the reported
// name. Undefined as the shown text selects the default, the link to `garden`. As a reported name,
// undefined means invalid, while an empty string is a valid choice.
test.each([
  ['a name', false, 'alice_1', 'alice_1', 'alice_1'],
  ['no name, which removes the previous one', false, '', '', ''],
  ['a short name', false, 'ada', 'ada', undefined],
  ['a name that begins with a digit', false, '1alice', '1alice', undefined],
  ['a link', true, 'https://vx.example/garden', 'https://vx.example/garden', 'garden'],
  [
    'a link that was pasted after the existing one',
    true,
    'https://vx.example/HTTPS://vx.example/garden',
    undefined,
    'garden',
  ],
  ['no link', true, '', 'https://vx.example/', ''],
])('the field accepts %s', async (_what, asLink, typed, shown = 'https://vx.example/garden', reported) => {
  renderInPage(<UsernameInput currentUsername="before" asLink={asLink} onChange={onChange} />);
  // `fill` replaces the whole content. In the case with two links, both beginnings are removed,
  // whatever their case, and `garden` is left.
  await userEvent.fill(getField(), typed);
  await expect.poll(() => getField().value).toBe(shown);
  expect(onChange.mock.lastCall).toEqual([reported]);
});

test('a link stays unchanged if its beginning is replaced', async () => {
  onChange.mockClear();
  renderInPage(<UsernameInput currentUsername="before" asLink onChange={onChange} />);
  // The new text lacks the beginning of the link, so the field drops the change and shows `before`
  // again.
  await userEvent.fill(getField(), 'garden');
  await expect.poll(() => getField().value).toBe('https://vx.example/before');
  expect(onChange).not.toHaveBeenCalled();
});

test('text typed right after the field appears is kept', async () => {
  renderInPage(<UsernameInput currentUsername="early" onChange={onChange} />);
  // The input is changed without waiting after the render, so the event can come before the
  // field's first effects have run.
  getField().value = 'early_noon';
  getField().dispatchEvent(new InputEvent('input', { bubbles: true }));
  await pageUpdated();
  expect(getField().value).toBe('early_noon');
});

test('the server is asked about a name when the user stops typing', async () => {
  renderInPage(<UsernameInput currentUsername="before" onChange={onChange} />);
  // Faked after the render, so that the delay before the check can be skipped.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // The five keys pass through names such as `before_n`, but each key restarts the delay, so one
  // call with the full name is expected.
  await userEvent.type(getField(), '_noon');
  vi.runAllTimers();
  // Delayed checks of names from earlier tests may only run now. They are left out.
  const getChecked = () => getCalls('checkUsername').filter(([name]) => name.startsWith('before'));
  await expect.poll(getChecked).toEqual([['before_noon']]);
});
