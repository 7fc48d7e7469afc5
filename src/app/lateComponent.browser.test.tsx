/*
 * Takes a late component through closed, loading, open and closed again, with a bundle whose
 * loading the test ends by hand. The text of the page shows each stage.
 */
import { expect, test, vi } from 'vitest';
import { pageUpdated, renderInPage } from '../../test/page';
import Vexel from '../framework';
import { Bundles, setBundleSources } from './bundles';
import { lateComponent } from './lateComponent';

test('a component loads when it first opens, with a placeholder, and stays when it closes', async () => {
  let endLoad!: (bundle: Record<string, unknown>) => void;
  const load = vi.fn(() => new Promise<Record<string, unknown>>((resolve) => (endLoad = resolve)));
  // All sources share one mock, so a load of any of these bundles would be noticed.
  setBundleSources({ [Bundles.Auth]: load, [Bundles.Main]: load, [Bundles.Extra]: load, [Bundles.Calls]: load });
  const Dialogs = lateComponent(Bundles.Extra, 'Dialogs', () => 'loading');
  const root = renderInPage(<Dialogs isOpen={false} />);
  const show = async (isOpen: boolean) => {
    // Rendering into the same root updates the component instead of mounting a new one, so it
    // still knows that it was opened.
    renderInPage(<Dialogs isOpen={isOpen} />, root);
    await pageUpdated();
    return root.textContent;
  };

  expect(await show(false)).toBe('');
  expect(load).not.toHaveBeenCalled();

  expect(await show(true)).toBe('loading');
  endLoad({ Dialogs: ({ isOpen }: { isOpen: boolean }) => (isOpen ? 'open' : 'fading out') });
  await expect.poll(() => root.textContent).toBe('open');
  expect(await show(false)).toBe('fading out');
});
