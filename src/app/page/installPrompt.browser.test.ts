/*
 * Sends an imitated install offer to the page and answers it both ways: only acceptance reports
 * that installing is no longer possible.
 */
import { expect, test, vi } from 'vitest';
import { getPromptInstall, setupInstallPrompt } from './installPrompt';

// Each inner array holds the arguments of one `onChange` call.
test.each([
  ['dismissed', [[true]]],
  ['accepted', [[true], [false]]],
])('the page can be installed until the offer is accepted: %s', async (outcome, changes) => {
  const onChange = vi.fn();
  const prompt = vi.fn();
  setupInstallPrompt(onChange);
  window.dispatchEvent(
    Object.assign(new Event('beforeinstallprompt'), { prompt, userChoice: Promise.resolve({ outcome }) }),
  );

  await getPromptInstall()!();
  expect(prompt).toHaveBeenCalledOnce();
  expect(onChange.mock.calls).toEqual(changes);
});
