/*
 * Checks the texts and the confirm action of the dialog for a reached limit, in a real browser
 * page. Each row fills the global state with one user and one open dialog, renders it, compares
 * the whole text and then presses Enter. The real actions for this dialog are loaded, so closing
 * is checked in the state, while opening Premium is replaced by a mock.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeGlobal, makeTab, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import '../../../actions/ui/limitModal';
import { DEFAULT_LIMITS, type LimitName } from '../../../shared/constants';
import type { AppConfig } from '../../../shared/types';
import PremiumLimitReachedModal from './PremiumLimitReachedModal';

const offerPremium = vi.fn();
addActionHandler('openPremiumModal', () => offerPremium());

// The expected text is the textContent of the dialog, so the labels of neighbouring elements run
// together without spaces.
test.each<[string, LimitName, { isPremium?: boolean; isBlocked?: boolean }, string]>([
  [
    'free',
    'dialogFilters',
    {},
    '10FreePremium20You can have 10 folders. With Parlevox Premium you can have up to 20.Increase Limit Cancel',
  ],
  ['premium', 'dialogFilters', { isPremium: true }, '20You can have 20 folders.OK'],
  ['not for sale', 'dialogFilters', { isBlocked: true }, '10You can have 10 folders.OK'],
  ['file size', 'uploadMaxFileparts', { isBlocked: true }, '2 GBFiles can be up to 2 GB.OK'],
])('the dialog for a reached limit shows the right texts: %s', async (_who, limit, { isPremium, isBlocked }, text) => {
  await setUpTexts(false);
  const tab = makeTab({ limitReachedModal: { limit } });
  setGlobal({
    ...makeGlobal({ users: [makeUser({ isPremium })] }),
    currentUserId: '1',
    appConfig: { limits: DEFAULT_LIMITS, isPremiumPurchaseBlocked: isBlocked } as unknown as AppConfig,
    byTabId: { [tab.id]: tab },
  });

  // The mock is shared by all rows, so calls from an earlier row must not count here.
  offerPremium.mockClear();
  renderInPage(<PremiumLimitReachedModal isOpen />);
  await pageUpdated();
  expect(document.querySelector('.modal-content')!.textContent).toBe(text);

  await userEvent.keyboard('{Enter}');
  // Enter closes the dialog in every row, but only a free user who can buy Premium gets the offer.
  expect(selectTabRecord(getGlobal()).limitReachedModal).toBeUndefined();
  expect(offerPremium).toHaveBeenCalledTimes(isPremium || isBlocked ? 0 : 1);
});
