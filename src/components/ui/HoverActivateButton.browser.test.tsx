/*
 * Uses the browser's real pointer to tell a deliberate hover from a button that is rendered under
 * a resting pointer.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { pageUpdated, renderInPage } from '../../../test/page';
import Vexel from '../../framework';
import HoverActivateButton from './HoverActivateButton';

test('a menu opens when the pointer reaches its button, but not when the button appears below it', async () => {
  const open = vi.fn();
  const showButton = () => renderInPage(<HoverActivateButton onActivate={open}>Attach</HoverActivateButton>, container);
  // Clicking Delete leaves the pointer where Attach is then rendered.
  const container = renderInPage(<button onClick={showButton}>Delete</button>);
  await page.getByRole('button', { name: 'Delete' }).click();
  const button = page.getByRole('button', { name: 'Attach' });
  await expect.poll(() => button.element().matches(':hover')).toBe(true);
  await pageUpdated();
  expect(open).not.toHaveBeenCalled();

  // Leaving the button first makes the next hover a real entry. It is the first one that counts,
  // so it needs no delay.
  await page.elementLocator(document.body).hover({ position: { x: 300, y: 100 } });
  await button.hover();
  await expect.poll(() => open.mock.calls.length).toBe(1);
});
