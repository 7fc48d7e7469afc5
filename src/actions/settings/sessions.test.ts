/*
 * Follows one list of sessions through loading, a refused sign-out, a confirmation, a successful
 * sign-out and the end of all other sessions. The steps build on each other: each starts from the
 * state that the previous one left, so their order matters.
 */
import { expect, test, vi } from 'vitest';
import { answerCalls, callsAnswered } from '../../../test/actions';
import { makeGlobal } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import type { AppSession } from '../../shared/types';
import '../ui/toastsAndDialogs';
import './sessions';

vi.mock('../../app/callApi', () => import('../../../test/actions'));

const makeSession = (hash: string, fields: Partial<AppSession> = {}) =>
  ({ hash, deviceModel: `Phone ${hash}`, region: '', country: 'Iceland', ...fields }) as AppSession;
/**
 * Keys that look like integers are listed by `Object.keys` in ascending order, which gives 10, 11,
 * 12 below.
 */
const sessions = {
  '10': makeSession('10', { isCurrent: true }),
  '11': makeSession('11', { isUnconfirmed: true, areCallsEnabled: true }),
  '12': makeSession('12'),
};

test('signing out an unknown device is only confirmed after the server has done it', async () => {
  const { apiUpdate, denyAuthorization, changeSessionSettings, terminateAllAuthorizations } = getActions();
  setGlobal(makeGlobal());
  answerCalls({ fetchAuthorizations: () => ({ authorizations: sessions, ttlDays: 30 }) });
  apiUpdate({ '@type': 'updateNewAuthorization', hash: '11' });
  await callsAnswered();
  expect(getGlobal().activeSessions).toEqual({ byHash: sessions, orderedHashes: ['10', '11', '12'], ttlDays: 30 });

  // No answer has been set up for `terminateAuthorization` yet, so the session has to stay and no
  // notification may appear.
  denyAuthorization({ hash: '11' });
  await callsAnswered();
  expect(getGlobal().activeSessions.orderedHashes).toContain('11');
  expect(selectTabRecord(getGlobal()).notifications).toEqual([]);

  answerCalls({ terminateAuthorization: () => true, changeSessionSettings: () => true });
  changeSessionSettings({ hash: '11', isConfirmed: true });
  await callsAnswered();
  // `toEqual` treats a field that is `undefined` like a missing one. `areCallsEnabled` must still
  // be true, as the change didn't mention it.
  expect(getGlobal().activeSessions.byHash['11']).toEqual({ ...sessions['11'], isUnconfirmed: undefined });

  denyAuthorization({ hash: '11' });
  await callsAnswered();
  expect(getGlobal().activeSessions.orderedHashes).toEqual(['10', '12']);
  expect(selectTabRecord(getGlobal()).notifications).toHaveLength(1);

  // Session 12 goes, while 10 stays because it is marked as current.
  answerCalls({ terminateAllAuthorizations: () => true });
  terminateAllAuthorizations();
  await callsAnswered();
  expect(getGlobal().activeSessions).toEqual({ byHash: { '10': sessions['10'] }, orderedHashes: ['10'], ttlDays: 30 });
});
