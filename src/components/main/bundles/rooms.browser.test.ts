import { beforeAll, expect, test, vi } from 'vitest';
import { Bundles, loadBundle } from '../../../app/bundles';
import '.';
import { CALL_ACTIONS } from './callActions';
import { ROOMS, type Room } from './rooms';

const handledActions = vi.hoisted(() => [] as string[]);
vi.mock('../../../global', async (importOriginal) => {
  const original = await importOriginal<typeof import('../../../global')>();
  return {
    ...original,
    addActionHandler(...args: Parameters<typeof original.addActionHandler>) {
      handledActions.push(args[0]);
      original.addActionHandler(...args);
    },
  };
});

beforeAll(async () => {
  await import('../../../actions');
  await loadBundle(Bundles.Main);
  await loadBundle(Bundles.Extra);
});

test.each(Object.entries<Room>(ROOMS))(
  'the room %s handles exactly the actions of its table entry',
  async (name, { actions = [] }) => {
    const handledBefore = [...handledActions];
    await loadBundle(name);
    const handledHere = handledActions.slice(handledBefore.length);

    expect(new Set(handledHere.filter((action) => !handledBefore.includes(action)))).toEqual(new Set(actions));
    // A room must not handle updates, because those that arrive before it is loaded would be lost.
    expect(handledHere).not.toContain('apiUpdate');
  },
);

test('the bundle of calls handles exactly the actions of its list', async () => {
  const handledBefore = [...handledActions];
  await loadBundle(Bundles.Calls);
  const handledHere = handledActions.slice(handledBefore.length);
  expect(new Set(handledHere.filter((action) => !handledBefore.includes(action)))).toEqual(new Set(CALL_ACTIONS));
});
