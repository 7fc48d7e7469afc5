/*
 * Renders the call window in a real browser beside a text field, then lets a call come in and
 * checks focus, announcement and clicks. The setup puts texts and state in place before rendering,
 * and `ring` adds the call afterwards, so the window opens in a page already in use.
 */
import '../../../styles/index.scss';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { answerCalls } from '../../../../test/actions';
import { makeGlobal, makeTab, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import '../../../actions';
import '../../../actions/signedIn';
import '../../../actions/calls/running';
import type { AppPhoneCall } from '../../../shared/types';
import PhoneCall from './PhoneCall';

/**
 * User 1 is the current user and user 2 the caller, which makes the requested call an incoming
 * one.
 */
const CALL = { id: '9', accessHash: '9', state: 'requested', adminId: '2', participantId: '1' } as AppPhoneCall;

beforeEach(async () => {
  await setUpTexts(false);
  answerCalls();
  const tab = makeTab({ isMasterTab: true });
  const users = [makeUser({ id: '1' }), makeUser({ id: '2', firstName: 'Ben', lastName: 'Harbor' })];
  setGlobal(makeGlobal({ currentUserId: '1', users, byTabId: { [tab.id]: tab } }));
  renderInPage(
    <div>
      <textarea />
      <PhoneCall />
    </div>,
  );
});
// Runs after a failed test too, so fake timers can't leak into the next one.
afterEach(() => void vi.useRealTimers());

async function ring() {
  setGlobal({ ...getGlobal(), phoneCall: CALL });
  await pageUpdated();
}

test('an incoming call is announced, and leaves the focus to a user who is writing', async () => {
  const field = document.querySelector('textarea')!;
  field.focus();
  await userEvent.keyboard('See you ');
  await ring();
  // If the window took the focus, these keys would be missing from the field, and Enter could
  // press a button.
  await userEvent.keyboard('at{Enter}eight');
  expect(field.value).toBe('See you at\neight');
  expect(document.querySelector('[role="log"]')!.textContent).toContain('Ben Harbor');

  await userEvent.keyboard('{Tab}');
  expect(document.activeElement!.closest('.PhoneCall')).toBeTruthy();
});

test('an incoming call is only answered by a press that comes after the user could see it', async () => {
  // Only these two functions are faked, so animation frames keep running.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await ring();
  // Looks up what a click at the centre of the button would hit. Buttons in an `inert` part are
  // passed over.
  const findAtPlaceOf = (selector: string) => {
    const { x, y, width, height } = document.querySelector(selector)!.getBoundingClientRect();
    return document.elementFromPoint(x + width / 2, y + height / 2)?.closest('button');
  };
  const readPressable = () =>
    ['.accept', '.leave', '.close-button'].filter((part) => findAtPlaceOf(`${part} button, button${part}`));
  await expect.poll(readPressable).toEqual(['.close-button']);
  vi.advanceTimersByTime(1000);
  await expect.poll(readPressable).toEqual(['.accept', '.leave', '.close-button']);
});
