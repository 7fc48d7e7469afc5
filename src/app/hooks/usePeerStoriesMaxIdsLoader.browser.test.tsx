/*
 * Renders one row per peer with the real hook and records the ids of each request through a
 * handler for `loadStoriesMaxIds`. The cool-down and the waiting ids live in the hook's module, so
 * they outlast the rows and link the two rounds of the test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeChat, makeGlobal, makeUser } from '../../../test/makers';
import { pageUpdated, renderInPage } from '../../../test/page';
import Vexel from '../../framework';
import { addActionHandler, setGlobal } from '../../global';
import type { AppUser } from '../../shared/types';
import { usePeerStoriesMaxIdsLoader } from './usePeerStoriesMaxIdsLoader';

const batches: (readonly string[])[] = [];
addActionHandler('loadStoriesMaxIds', (_global, _actions, { peerIds }) => {
  batches.push(peerIds);
});

const Row = ({ peerId }: { peerId: string }) => {
  usePeerStoriesMaxIdsLoader([peerId]);
  return <i />;
};

beforeEach(() => {
  // Only intervals and the date are faked, so other timers keep running in real time while the
  // page renders.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
});
afterEach(() => {
  vi.useRealTimers();
});

test('visible rows check for stories once an hour, a hundred at a time, and skip known peers', async () => {
  const known: Partial<AppUser>[] = [
    { isContact: true },
    { isSelf: true },
    { type: 'userTypeBot' },
    { isSupport: true },
  ];
  // The 149 plain users and the channel make 150 wanted ids, hence batches of 100 and 50. The four
  // known users and the chat `-1` are left out.
  const users = [
    ...Array.from({ length: 149 }, (_, i) => makeUser({ id: `${i + 1}` })),
    ...known.map((fields, i) => makeUser({ id: `${900 + i}`, ...fields })),
  ];
  const chats = [makeChat({ id: '-1' }), makeChat({ id: '-2', type: 'chatTypeChannel' })];
  const global = makeGlobal({ users, chats });
  // Peers without a status are skipped, so the known ones get one too. Otherwise, their own fields
  // wouldn't be what excludes them.
  const statusesById = Object.fromEntries(users.map(({ id }) => [id, { type: 'userStatusRecently' as const }]));
  setGlobal({ ...global, users: { ...global.users, statusesById } });
  const peerIds = [...chats, ...users].map(({ id }) => id);
  const show = async (ids: string[]) => {
    const container = renderInPage(
      <div>
        {ids.map((id) => (
          <Row key={id} peerId={id} />
        ))}
      </div>,
    );
    await pageUpdated();
    return container;
  };

  await show(peerIds);
  await vi.advanceTimersByTimeAsync(2000);
  expect(batches.map(({ length }) => length)).toEqual([100, 50]);
  expect(new Set(batches.flat())).toEqual(new Set(['-2', ...users.slice(0, 149).map(({ id }) => id)]));

  // These peers were requested about two seconds ago by the fake clock, well within the hour, so
  // no third batch follows.
  await show(peerIds);
  await vi.advanceTimersByTimeAsync(2000);
  expect(batches).toHaveLength(2);
});
