/*
 * Runs the contact dialog in a browser page with the app's own state and actions, while the test
 * determines the answers to API calls. The single test leads one dialog through a call without a
 * prepared answer, an answer without a user and a successful import, then opens it for an existing
 * user. The steps depend on their order, since each goes on with the inputs left by the one
 * before.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeGlobal, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel, { memo } from '../../../framework';
import { getActions, getGlobal, setGlobal, withGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import NewContactModal from './NewContactModal';
import '../../../actions/chats';
import '../../../actions/ui/toastsAndDialogs';
import '../../../actions/users';
import '../../../actions/users/newContact';
import '../../../styles/index.scss';

/**
 * Ties `isOpen` to the tab state, so that the actions open and close the dialog here.
 */
const Host = memo(
  withGlobal((global) => ({ isOpen: Boolean(selectTabRecord(global).newContact) }))(({ isOpen }) => (
    <NewContactModal isOpen={isOpen} />
  )),
);

const findField = (label: string) =>
  document.querySelector<HTMLInputElement>(`.NewContactModal [aria-label="${label}"]`)!;
/**
 * Finds the first of the dialog's buttons, which is Done, as Cancel comes after it.
 */
const canSubmit = () => !document.querySelector('.NewContactModal .confirm-dialog-button')!.ariaDisabled;

beforeAll(() => setUpTexts(false));

test('the inputs stay after an error or an unknown number, and another contact starts with its own name', async () => {
  const country = { iso2: 'US', countryCode: '1', defaultName: 'USA', patterns: ['XXX XXX XXXX'] };
  const countryList = { phoneCodes: [country], general: [] };
  setGlobal(makeGlobal({ users: [makeUser({ id: '7', firstName: 'Lena', lastName: 'Brandt' })], countryList }));
  renderInPage(<Host />);
  getActions().openNewContactDialog();
  // The focus is set after opening, so the test has to wait for it before it types.
  await vi.waitFor(() => expect(document.activeElement).toBe(findField('Phone number')));

  await userEvent.fill(findField('First name'), 'Dee');
  // A plus sign alone has no digit, so the form stays incomplete although the first name is filled
  // in.
  await userEvent.type(findField('Phone number'), '+');
  await pageUpdated();
  expect(canSubmit()).toBe(false);
  // One digit is held back on purpose: the number has nine digits after the calling code, while
  // the pattern has ten.
  await userEvent.type(findField('Phone number'), '1202555010');
  expect(findField('Phone number').value).toBe('+1 202 555 010');
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(() => expect(getCalls('importContact')).toHaveLength(1));
  expect(selectTabRecord(getGlobal()).notifications).toEqual([]);

  // An answer without a `userId` must lead to one toast and leave the typed name in place.
  answerCalls({ importContact: () => ({}) });
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(() => expect(selectTabRecord(getGlobal()).notifications).toHaveLength(1));
  expect(findField('First name').value).toBe('Dee');

  answerCalls({ importContact: () => ({ userId: '7' }) });
  findField('Phone number').focus();
  // The held back digit turns "+1 202 555 010" into "+1 202 555 0104", the number expected in the
  // call below.
  await userEvent.keyboard('4{Enter}');
  await vi.waitFor(() => expect(selectTabRecord(getGlobal()).newContact).toBeUndefined());
  expect(getCalls('importContact')).toEqual([[{ phone: '+1 202 555 0104', firstName: 'Dee', lastName: '' }]]);

  // The dialog must now show the stored name "Lena" and not the "Dee" typed before. Once that name
  // is cleared, the form is incomplete, even though a known user needs no phone number.
  getActions().openAddContactDialog({ userId: '7' });
  await vi.waitFor(() => expect(findField('First name').value).toBe('Lena'));
  await userEvent.clear(findField('First name'));
  await pageUpdated();
  expect(canSubmit()).toBe(false);
});
