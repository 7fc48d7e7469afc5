/*
 * Runs the lock screen with a localization that never gets any language pack, and expects readable
 * English instead of text keys in the label, the error and the dialog for signing out. The
 * passcode actions are imported for their handlers, which the screen calls after a wrong passcode.
 */
import '../../../styles/index.scss';
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeGlobal } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import { makeLocalization } from '../../../app/localization/makeLocalization';
import Vexel, { configureFramework } from '../../../framework';
import { setGlobal } from '../../../global';
import '../../../actions/session/passcode';
import LockScreen from './LockScreen';

test('a locked page without a language pack still shows real texts', async () => {
  const { getTranslateFunction, addLangChangeListener } = makeLocalization({
    store: { read: async () => undefined, save: async () => undefined },
    textsId: '',
    fetchLangPack: async () => undefined,
    fetchLangString: async () => undefined,
    // This promise never settles, so the texts expected below can't come from the fallback pack
    // either.
    loadFallbackPack: () => new Promise(() => {}),
    readSettings: () => ({ timeFormat: '24h' }),
    setDocumentLanguage: () => {},
  });
  // Has to come before the render, because the screen gets its translate function from the
  // framework.
  configureFramework({ getTranslateFunction, addLangChangeListener });
  setGlobal(makeGlobal());

  const page = renderInPage(<LockScreen isLocked />);
  const readLabel = () => page.querySelector('label')?.textContent;
  await expect.poll(readLabel).toBe('Enter your passcode');

  const input = page.querySelector<HTMLInputElement>('#sign-in-password')!;
  // Tests that run at the same time share the browser's storage, so the passcode must not be theirs.
  input.value = 'none of theirs';
  // Unlike `submit()`, this fires the submit event, which a handler in the page can receive.
  input.form!.requestSubmit();
  await expect.poll(readLabel).toBe('Wrong passcode');

  // The comparison is exact, since the link above this button says nearly the same.
  const signOut = [...page.querySelectorAll('button')].find(({ textContent }) => textContent === 'Log Out');
  await userEvent.click(signOut!);
  // The selector matches both `dialog` and `alertdialog`, anywhere in the document.
  await expect.poll(() => document.querySelector('[role$="dialog"]')?.textContent).toContain('Do you want to log out?');
});
