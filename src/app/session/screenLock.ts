import { makeCallbackSet } from '../../shared/callbackSet';

/** For what is still on its way into the global: a locked screen gives back only what stands there. */
export const { addCallback: addBeforeLockCallback, runCallbacks: runBeforeLockCallbacks } = makeCallbackSet();
