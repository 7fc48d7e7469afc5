/*
 * Tests the windows for boosts and gift codes against late answers and double clicks. The actions
 * run on the real state, while `callApi` is replaced by a version whose answers the tests set and
 * whose calls they count. State and answers are then compared with `vi.waitFor`, because the
 * handlers go on after the action call has returned.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import type { AppBoostStatus, AppMyBoost } from '../../shared/types';
import '../ui/confetti';
import './boosting';
import './giftCodes';

vi.mock('../../app/callApi', () => import('../../../test/actions'));

const actions = getActions();
const [NEWS, MARKET] = ['-1001', '-1002'];
const statusOf = (boosts: number) => ({ boosts, level: 0 }) as AppBoostStatus;
const readModal = () => selectTabRecord(getGlobal()).boostModal;

beforeEach(() => {
  const chats = [NEWS, MARKET].map((id) => makeChat({ id, type: 'chatTypeChannel' }));
  setGlobal(makeGlobal({ chats: [...chats, makeChat({ id: '-5', type: 'chatTypeBasicGroup' })] }));
});

test('late boosts neither reopen the window nor appear in that of another channel', async () => {
  // Keeps the `resolve` function of the pending request by chat id, so that the test decides which
  // channel is answered first.
  const waiting = new Map<string, (status: AppBoostStatus) => void>();
  answerCalls({ fetchBoostsStatus: ({ chat }) => new Promise((resolve) => waiting.set(chat.id, resolve)) });
  // A basic group is no channel, so the handler returns before it writes any state.
  actions.openBoostModal({ chatId: '-5' });
  expect(readModal()).toBeUndefined();

  actions.openBoostModal({ chatId: NEWS });
  actions.openBoostModal({ chatId: MARKET });
  waiting.get(MARKET)!(statusOf(7));
  await vi.waitFor(() => expect(readModal()?.boostStatus).toEqual(statusOf(7)));
  waiting.get(NEWS)!(statusOf(3));
  // The handler for NEWS still requests the user's boosts after its status was dropped. So the
  // second call proves that the late answer has been handled, and the next check isn't too early.
  await vi.waitFor(() => expect(getCalls('fetchMyBoosts')).toHaveLength(2));
  expect(readModal()).toEqual({ chatId: MARKET, boostStatus: statusOf(7) });

  actions.openBoostModal({ chatId: NEWS });
  actions.closeBoostModal();
  waiting.get(NEWS)!(statusOf(3));
  await vi.waitFor(() => expect(getCalls('fetchMyBoosts')).toHaveLength(3));
  expect(readModal()).toBeUndefined();
});

test('a double click gives only one boost', async () => {
  const boosts = [{ slot: 1, chatId: NEWS }] as AppMyBoost[];
  answerCalls({
    fetchBoostsStatus: () => statusOf(3),
    fetchMyBoosts: () => ({ boosts: [], users: [], chats: [] }),
    applyBoost: () => ({ boosts, users: [], chats: [] }),
  });
  actions.openBoostModal({ chatId: NEWS });
  // Waits until opening is complete. Otherwise its empty list could arrive after the answer of
  // `applyBoost` and replace the new boosts.
  await vi.waitFor(() => expect(readModal()?.myBoosts).toEqual([]));
  actions.applyBoost({ chatId: NEWS, slots: [1] });
  actions.applyBoost({ chatId: NEWS, slots: [2] });
  await vi.waitFor(() => expect(readModal()).toMatchObject({ myBoosts: boosts, isApplying: false }));
  // The second click asked for slot 2, but `isApplying` was already set by the first.
  expect(getCalls('applyBoost')).toHaveLength(1);
});

test('a double click redeems a code only once', async () => {
  answerCalls({
    checkGiftCode: () => ({ code: {}, users: [], chats: [] }) as never,
    applyGiftCode: () => true as never,
  });
  actions.checkGiftCode({ slug: 'gift' });
  await vi.waitFor(() => expect(selectTabRecord(getGlobal()).giftCodeModal).toBeDefined());
  actions.applyGiftCode({ slug: 'gift' });
  actions.applyGiftCode({ slug: 'gift' });
  // A successful redemption closes the window, so its absence marks the end of the first request.
  await vi.waitFor(() => expect(selectTabRecord(getGlobal()).giftCodeModal).toBeUndefined());
  expect(getCalls('applyGiftCode')).toHaveLength(1);
});
