import { makeCallbackSet } from '../../shared/callbackSet';

/**
 * These callbacks write pending changes to the global before the
 * screen is locked. Only what is in the global can be restored later.
 */
export const { addCallback: addBeforeLockCallback, runCallbacks: runBeforeLockCallbacks } = makeCallbackSet();
