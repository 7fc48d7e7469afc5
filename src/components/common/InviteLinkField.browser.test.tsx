/*
 * Checks the two ways in which the link field reacts to the user: copying with a notification, and
 * revoking through the menu. Copied texts are recorded by a helper, and notifications are read
 * from the global state, so both are reset before each test.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { makeGlobal } from '../../../test/makers';
import { pageUpdated, recordCopiedTexts, renderInPage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import Vexel from '../../framework';
import { getGlobal, setGlobal } from '../../global';
import '../../actions/ui/toastsAndDialogs';
import { selectTabRecord } from '../../global/selectors';
import InviteLinkField from './InviteLinkField';

const LINK = 'https://vx.example/+bookclub';
let copied: string[];

beforeAll(() => setUpTexts(false));
beforeEach(() => {
  setGlobal(makeGlobal());
  copied = recordCopiedTexts();
});

/**
 * Reads the messages from the state of the tab, so no component that displays notifications has to
 * be rendered.
 */
const getToasts = () => selectTabRecord(getGlobal())?.notifications.map(({ message }) => message);

test('a click on the link copies it and shows a notification', async () => {
  renderInPage(<InviteLinkField link={LINK} />)
    .querySelector('input')!
    .click();
  await pageUpdated();
  expect(copied).toEqual([LINK]);
  expect(getToasts()).toEqual(['Link copied to clipboard']);
});

test('a disabled link can still be revoked', async () => {
  const onRevoke = vi.fn();
  const page = renderInPage(<InviteLinkField link={LINK} isDisabled onRevoke={onRevoke} />);
  page.querySelector('input')!.click();
  // The menu is opened with a mousedown event, not with a click.
  page.querySelector('button')!.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, cancelable: true }));
  await pageUpdated();
  // This clicks both items, copying and revoking. Only the second may have an effect, which the
  // two checks below confirm.
  for (const item of page.querySelectorAll<HTMLElement>('[role="menuitem"]')) item.click();
  expect(copied).toEqual([]);
  expect(onRevoke).toHaveBeenCalledOnce();
});
