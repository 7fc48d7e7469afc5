import { expect, test, vi } from 'vitest';
import { addLoadListener, Bundles, getModuleFromBundle, loadBundle, setBundleSources } from './bundles';

test('a bundle is only loaded once, and again after a failure', async () => {
  const loadMain = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue({ Main: 'the screen' });
  const unused = () => Promise.reject(new Error('not asked for'));
  setBundleSources({
    [Bundles.Auth]: unused,
    [Bundles.Main]: loadMain,
    [Bundles.Extra]: unused,
    [Bundles.Calls]: unused,
  });
  const onLoad = vi.fn();
  addLoadListener(onLoad);

  await expect(Promise.all([loadBundle(Bundles.Main), loadBundle(Bundles.Main)])).rejects.toThrow('offline');
  expect(getModuleFromBundle(Bundles.Main, 'Main')).toBeUndefined();

  const [first, second] = await Promise.all([loadBundle(Bundles.Main), loadBundle(Bundles.Main)]);
  expect(first).toBe(second);
  expect(loadMain).toHaveBeenCalledTimes(2);
  expect(onLoad).toHaveBeenCalledExactlyOnceWith(first);
  expect(getModuleFromBundle(Bundles.Main, 'Main')).toBe('the screen');
});
