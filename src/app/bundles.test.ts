/*
 * Checks how loadBundle shares, repeats and gives up loads, using mock sources in place of real
 * bundles. Sources and loaded modules are kept in the module between tests, so each test sets its
 * own sources and uses another bundle.
 */
import { expect, test, vi } from 'vitest';
import { addLoadListener, Bundles, getModuleFromBundle, loadBundle, setBundleSources } from './bundles';

const unused = () => Promise.reject(new Error('not asked for'));
const UNUSED = {
  [Bundles.Auth]: unused,
  [Bundles.Main]: unused,
  [Bundles.Extra]: unused,
  [Bundles.Calls]: unused,
};

test('a bundle that the browser can never run is not requested forever', async () => {
  // Each attempt rejects with this same object, which is how loadBundle recognizes a module that
  // can't run.
  const error = new TypeError('Intl.Segmenter is not a constructor');
  const load = vi.fn().mockRejectedValue(error);
  const onBroken = vi.fn();
  setBundleSources({ ...UNUSED, [Bundles.Extra]: load }, onBroken);
  await expect(loadBundle(Bundles.Extra)).rejects.toBe(error);
  // The second attempt never settles, so awaiting it would hang the test. Attempts 3 and 4 join
  // it, which leaves two requests in all.
  for (let attempt = 2; attempt <= 4; attempt++) void loadBundle(Bundles.Extra);
  await vi.waitFor(() => expect(onBroken).toHaveBeenCalledExactlyOnceWith(Bundles.Extra));
  expect(load).toHaveBeenCalledTimes(2);
});

test('a bundle is only loaded once, and again after a failure', async () => {
  const loadMain = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue({ Main: 'the screen' });
  setBundleSources({ ...UNUSED, [Bundles.Main]: loadMain });
  const onLoad = vi.fn();
  addLoadListener(onLoad);

  // Both calls share one failing request.
  await expect(Promise.all([loadBundle(Bundles.Main), loadBundle(Bundles.Main)])).rejects.toThrow('offline');
  expect(getModuleFromBundle(Bundles.Main, 'Main')).toBeUndefined();

  const [first, second] = await Promise.all([loadBundle(Bundles.Main), loadBundle(Bundles.Main)]);
  expect(first).toBe(second);
  expect(loadMain).toHaveBeenCalledTimes(2);
  expect(onLoad).toHaveBeenCalledExactlyOnceWith(first);
  expect(getModuleFromBundle(Bundles.Main, 'Main')).toBe('the screen');
});
