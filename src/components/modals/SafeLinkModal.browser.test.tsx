/*
 * Checks when a link opens at once and when its address is shown for confirmation first. Links and
 * dialog are rendered together, and `window.open` is replaced, so the tests can count what would
 * have been opened.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeGlobal, makeMessage } from '../../../test/makers';
import { renderInPage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import Vexel from '../../framework';
import { setGlobal } from '../../global';
import '../../actions/messages/content/links';
import { PUBLIC_LINK_PREFIX } from '../../shared/constants';
import WebPage from '../common/embedded/WebPage';
import SafeLink from '../common/formattedText/SafeLink';
import SafeLinkModal from './SafeLinkModal';

beforeAll(() => setUpTexts(false));

// A character that reverses the text makes this address look as if it led to "example.com".
const TURNED_URL = 'https://\u202E@a.example/moc.elpmaxe';
/**
 * What stands before the "@" is a user name, although it looks like the host. The real host comes
 * after it.
 */
const NAMED_URL = 'https://google.com@evil.example/';
// The address contains a character that only looks like a slash.
const SLASHED_URL = 'https://google.com\u2044login.evil.example';

test('a link whose text differs from its address only opens after the user has confirmed it', async () => {
  // Returning null keeps the browser from opening real tabs during the test.
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  setGlobal(makeGlobal());
  const page = renderInPage(
    <div>
      <SafeLink url="https://example.org/a" text="https://example.com" />
      <SafeLink url="example.org/b" text="example.org/b" />
      <SafeLink url={TURNED_URL} text={TURNED_URL} />
      <SafeLink url="https://example.com.example.org" text="https://example.com.example.org">
        https://example.com
        <img data-document-id="1" alt=".example.org" />
      </SafeLink>
      <SafeLink url={NAMED_URL} text={NAMED_URL} />
      <SafeLink url={SLASHED_URL} text={SLASHED_URL} />
      <SafeLinkModal />
    </div>,
  );
  // The names follow the order of the links above. The text given to `covered` equals its address,
  // but its children show a shorter one and leave the rest to the description of an image.
  const [disguised, honest, turned, covered, named, slashed] = page.querySelectorAll('a');
  const getDialog = () => document.querySelector<HTMLElement>('.Modal.open');

  await userEvent.click(honest);
  // Text and address agree, so no question is asked. The missing protocol has been added.
  expect(open.mock.calls).toEqual([['https://example.org/b', '_blank', 'noopener']]);

  // The count starts at 1 because of the honest link. Escape leaves it there, and Enter raises it
  // to 2.
  for (const [key, count] of [
    ['{Escape}', 1],
    ['{Enter}', 2],
  ] as const) {
    disguised.click();
    await vi.waitFor(() => expect(getDialog()?.textContent).toContain('https://example.org/a'));
    // The click alone must not open anything while the dialog is waiting.
    expect(open).toHaveBeenCalledTimes(1);
    await userEvent.keyboard(key);
    await vi.waitFor(() => expect(getDialog()).toBeNull());
    expect(open).toHaveBeenCalledTimes(count);
  }
  expect(open).toHaveBeenLastCalledWith('https://example.org/a', '_blank', 'noopener');

  turned.click();
  // The dialog shows the reversing character in its percent-encoded form, so it can no longer turn
  // the text around.
  await vi.waitFor(() => expect(getDialog()?.textContent).toContain('https://%E2%80%AE@a.example/moc.elpmaxe'));
  // The dialog stays open from here on, and each further click replaces the address in it.
  covered.click();
  await vi.waitFor(() => expect(getDialog()?.textContent).toContain('https://example.com.example.org'));
  named.click();
  await vi.waitFor(() => expect(getDialog()?.textContent).toContain(NAMED_URL));
  slashed.click();
  await vi.waitFor(() => expect(getDialog()?.textContent).toContain(SLASHED_URL));
  // None of the last four links was confirmed, so the count is still that of the loop.
  expect(open).toHaveBeenCalledTimes(2);
});

test('the button below the preview of a link asks before it starts a bot', async () => {
  setGlobal(makeGlobal());
  const url = `${PUBLIC_LINK_PREFIX}market?start=spy`;
  // The shown address equals the real one, so it is not a difference between them that makes the
  // button ask.
  const webPage = { id: 1, url, displayUrl: url, type: 'parlevox_bot' };
  const page = renderInPage(
    <div>
      <WebPage message={makeMessage({ content: { text: { text: 'Holiday photos' }, webPage } })} />
      <SafeLinkModal />
    </div>,
  );
  // The button stands apart from the text of the link, so the dialog is the place where the user
  // sees the full address.
  await userEvent.click(page.querySelector('.WebPage--quick-button')!);
  await vi.waitFor(() => expect(document.querySelector('.Modal.open')?.textContent).toContain(url));
});
