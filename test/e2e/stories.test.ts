import { expect, test } from 'vitest';
import { signInAll } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const [ada] = await signInAll(client, '+12025550101');

test('one after another all stories are watched, and then nobody has a new one, whatever is reloaded', async () => {
  const openRibbon = () => ada.getByRole('button', { name: 'Open Stories' }).first().click();
  const unread = ada.locator('.RibbonPeer .name.unread');
  await openRibbon();
  await expect.poll(() => unread.count()).toBeGreaterThan(5);
  await ada.locator('.RibbonPeer').first().click();
  await ada.locator('#StoryViewer').waitFor();

  /** What is shown, once it is loaded and counts as seen. */
  const waitForOther = async (previous: string) => {
    const handle = await ada.waitForFunction((old) => {
      if (!document.querySelector('#StoryViewer')) return 'none';
      const story = document.querySelector('#StoryViewer .Story:not(.leaving)');
      const fill = story?.querySelector('.fill');
      if (!fill?.getAnimations().length || !story?.querySelector('.details')) return '';
      const index = Array.from(fill.parentElement!.parentElement!.children).indexOf(fill.parentElement!);
      const label = `${story.querySelector('.name')!.textContent} ${index}`;
      return label === old ? '' : label;
    }, previous);
    return handle.jsonValue();
  };
  for (let shown = await waitForOther(''); shown !== 'none'; shown = await waitForOther(shown)) {
    await ada.keyboard.press('ArrowRight');
  }

  await expect.poll(() => unread.count()).toBe(0);
  await ada.reload();
  await openRibbon();
  await ada.locator('.RibbonPeer').first().waitFor();
  expect(await unread.count()).toBe(0);
});
