/*
 * Tests how privacy changes, blocked peers and failures show in the global state when answers are
 * late, refused or out of order. Importing the module registers its handlers, and the mock of
 * `callApi` lets each test define the answers. Several tests hold back the `resolve` function of
 * an answer, so that they decide when it arrives. Each test starts from a new state with the same
 * rules for the phone number.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, callsAnswered, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectTabRecord, selectUserFullInfo } from '../../global/selectors';
import type { AppPrivacyRules, AppPrivacyVisibility } from '../../shared/types';
import './privacy';

// Vitest hoists this call above the imports, so the handlers already get the mock when they are
// loaded.
vi.mock('../../app/callApi', () => import('../../../test/actions'));

const actions = getActions();
/**
 * Stands in the rules but not among the chats of the state, where only `-7` is known.
 */
const LEFT_GROUP_ID = '-1001234567890';
const rules: AppPrivacyRules = {
  visibility: 'contacts',
  allowUserIds: [],
  allowChatIds: [],
  blockUserIds: ['5'],
  blockChatIds: [LEFT_GROUP_ID],
};
const getVisibility = () => getGlobal().settings.privacy.phoneNumber?.visibility;

beforeEach(() => {
  const global = makeGlobal({ users: [makeUser({ id: '5' })], chats: [makeChat({ id: '-7' })] });
  setGlobal({ ...global, settings: { ...global.settings, privacy: { phoneNumber: rules } } });
});

test('changing the visibility keeps the exceptions, even for groups of which only the id is known', async () => {
  answerCalls({ setPrivacySettings: () => ({ users: [], chats: [], rules: { ...rules, visibility: 'everybody' } }) });
  actions.setPrivacyVisibility({ privacyKey: 'phoneNumber', visibility: 'everybody' });
  // Read without waiting, so the request has to be sent while the action runs.
  const [[key, request]] = getCalls('setPrivacySettings');
  expect(key).toBe('phoneNumber');
  expect(request).toMatchObject({
    visibility: 'everybody',
    blockedUsers: [{ id: '5' }],
    blockedChats: [{ id: LEFT_GROUP_ID }],
  });
});

// The second column holds the server's answers in the order of the calls, with undefined for a
// refusal. The third is the visibility in the end: the last one that the server accepted, or the
// initial `contacts` if there was none.
test.each<[string, (AppPrivacyVisibility | undefined)[], AppPrivacyVisibility]>([
  ['both refused', [undefined, undefined], 'contacts'],
  ['only the first refused', [undefined, 'nobody'], 'nobody'],
  ['only the second refused', ['everybody', undefined], 'everybody'],
])("after two quick changes, %s, the server's value is shown", async (_what, answers, expected) => {
  const sendAnswers: VoidFunction[] = [];
  answerCalls({
    async setPrivacySettings() {
      // Read before the call adds its own function to the list, so the length is the index of this
      // call: 0 for the first, 1 for the second.
      const visibility = answers[sendAnswers.length];
      await new Promise<void>((resolve) => sendAnswers.push(resolve));
      return visibility && { users: [], chats: [], rules: { ...rules, visibility } };
    },
  });
  actions.setPrivacyVisibility({ privacyKey: 'phoneNumber', visibility: 'everybody' });
  actions.setPrivacyVisibility({ privacyKey: 'phoneNumber', visibility: 'nobody' });
  // The choice is visible before any answer.
  expect(getVisibility()).toBe('nobody');

  sendAnswers[0]();
  await callsAnswered();
  // The first answer, whether a refusal or `everybody`, must not replace the newer choice that is
  // still being saved.
  expect(getVisibility()).toBe('nobody');
  sendAnswers[1]();
  await vi.waitFor(() => expect(getVisibility()).toBe(expected));
});

// Both requests are open at the same time, and they are answered in reverse order. The late
// `nobody` belongs to the older press and has to be ignored.
test('the last press wins, even if the answer to an earlier one comes later', async () => {
  const answers = new Map<AppPrivacyVisibility, VoidFunction>();
  answerCalls({
    setPrivacySettings: (_key, { visibility }) =>
      new Promise((resolve) =>
        answers.set(visibility, () => resolve({ users: [], chats: [], rules: { ...rules, visibility } })),
      ),
  });
  actions.setPrivacyVisibility({ privacyKey: 'phoneNumber', visibility: 'nobody' });
  actions.setPrivacyVisibility({ privacyKey: 'phoneNumber', visibility: 'everybody' });
  answers.get('everybody')!();
  await callsAnswered();
  answers.get('nobody')!();
  await callsAnswered();
  expect(getVisibility()).toBe('everybody');
});

test('an exception stays that another device makes while a change is being saved', async () => {
  // The other device has added user `6`.
  const forbidden = { ...rules, blockUserIds: ['5', '6'] };
  let answer: VoidFunction;
  answerCalls({
    // The answer still has the rules without user `6`, so storing it as it is would lose the
    // exception. The rules with both changes come from `fetchPrivacySettings`.
    setPrivacySettings: () => new Promise((resolve) => (answer = () => resolve({ users: [], chats: [], rules }))),
    fetchPrivacySettings: () => ({ users: [], chats: [], rules: { ...forbidden, visibility: 'nobody' } }),
  });
  actions.setPrivacyVisibility({ privacyKey: 'phoneNumber', visibility: 'nobody' });
  actions.apiUpdate({ '@type': 'updatePrivacy', key: 'phoneNumber', rules: forbidden });
  answer!();
  await vi.waitFor(() =>
    expect(getGlobal().settings.privacy.phoneNumber).toEqual({ ...forbidden, visibility: 'nobody' }),
  );
});

test("rules that were requested before a change don't undo it", async () => {
  let sendLast: VoidFunction;
  const loaded = { users: [], chats: [], rules };
  answerCalls({
    // Holding back the answer for `bio` keeps the loading unfinished while the phone number is
    // changed. The loaded rules for the phone number still say `contacts`.
    fetchPrivacySettings: (key) =>
      key === 'bio' ? new Promise((resolve) => (sendLast = () => resolve(loaded))) : loaded,
    setPrivacySettings: () => ({ ...loaded, rules: { ...rules, visibility: 'nobody' } }),
  });
  actions.loadPrivacySettings();
  actions.setPrivacyVisibility({ privacyKey: 'phoneNumber', visibility: 'nobody' });
  await callsAnswered();

  sendLast!();
  // Waiting for `bio` shows that the loaded rules have arrived. Only then does the next check
  // prove that they left the newer `nobody` in place.
  await vi.waitFor(() => expect(getGlobal().settings.privacy.bio).toEqual(rules));
  expect(getVisibility()).toBe('nobody');
});

test('channels can be unblocked like people', async () => {
  setGlobal({ ...getGlobal(), blocked: { ids: ['-7', '5'], totalCount: 2 } });
  answerCalls({ unblockUser: () => true });
  actions.unblockUser({ userId: '-7' });
  await vi.waitFor(() => expect(getGlobal().blocked).toEqual({ ids: ['5'], totalCount: 1 }));
  // The id belongs to a chat, so unblocking must not create user details for it.
  expect(selectUserFullInfo(getGlobal(), '-7')).toBeUndefined();
});

test('requests that fail because the screen was locked show no error', async () => {
  // The state needs a tab here, because the last check reads its dialogs.
  const tab = makeTab();
  const global = { ...getGlobal(), byTabId: { [tab.id]: tab } };
  setGlobal(global);
  answerCalls({
    async setPrivacySettings() {
      // The lock comes while the request is running, so the handler finds the screen locked only
      // once the failure arrives.
      setGlobal({ ...getGlobal(), passcode: { hasPasscode: true, isScreenLocked: true } });
      return undefined;
    },
  });
  actions.setPrivacyVisibility({ privacyKey: 'phoneNumber', visibility: 'everybody' });
  // The return to `contacts` shows that the failure has been handled. Checking the dialogs earlier
  // could pass before an error had a chance to appear.
  await vi.waitFor(() => expect(getVisibility()).toBe('contacts'));
  expect(selectTabRecord(getGlobal()).dialogs).toEqual([]);
});
