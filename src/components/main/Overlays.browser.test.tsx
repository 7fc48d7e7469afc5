/*
 * Opens and closes a dialog through the global state, and checks that it lingers: the text stays
 * during the fade-out, and then the dialog leaves the document. The loop does this with two
 * different links, so text left over from the first pass would make the second one fail.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { makeGlobal, makeTab } from '../../../test/makers';
import { renderInPage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import Vexel from '../../framework';
import { setGlobal } from '../../global';
import SafeLinkModal from '../modals/SafeLinkModal';
import Overlays from './Overlays';

vi.mock('../../app/hooks/useBundleModule', () => ({
  // Answers at once instead of loading a bundle. Whatever name is asked for, the result is
  // SafeLinkModal, unless the caller skips the load.
  useBundleModule: (_bundle: unknown, _name: string, shouldSkipLoad: boolean) =>
    shouldSkipLoad ? undefined : SafeLinkModal,
}));

beforeAll(() => setUpTexts(false));

const getDialog = () => document.querySelector('.Modal');

test('a dialog keeps its text while it fades out, and can open again', async () => {
  const showLink = (safeLinkModalUrl?: string) => {
    const tab = makeTab({ safeLinkModalUrl });
    setGlobal(makeGlobal({ byTabId: { [tab.id]: tab } }));
  };
  showLink();
  renderInPage(<Overlays />);

  for (const url of ['https://example.org/a', 'https://example.org/b']) {
    showLink(url);
    await expect.poll(() => getDialog()?.classList.contains('open')).toBe(true);
    showLink();
    await expect.poll(() => getDialog()?.classList.contains('closing')).toBe(true);
    // The link is already gone from the state here, so the text must come from what the dialog has
    // kept.
    expect(getDialog()!.textContent).toContain(url);
    await expect.poll(getDialog).toBeNull();
  }
});
