import { beforeAll, expect, test } from 'vitest';
import { makeGlobal, makeTab } from '../../../test/makers';
import { renderInPage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import Vexel from '../../framework';
import { setGlobal } from '../../global';
import '../../actions/messages/content/links';
import Overlays from './Overlays';

beforeAll(async () => {
  document.body.appendChild(document.createElement('div')).id = 'portals';
  await setUpTexts(false);
});

const getDialog = () => document.querySelector('.Modal');

test('a dialog comes with its code, fades out with its text, and opens again', async () => {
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
    expect(getDialog()!.textContent).toContain(url);
    await expect.poll(getDialog).toBeNull();
  }
});
