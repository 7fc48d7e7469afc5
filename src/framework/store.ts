import { IS_DEBUG } from '../shared/constants';
import { type NoneToVoid, scheduleAtTickEnd, throttleToTickEnd } from '../shared/schedulers';
import { createContainers } from './containers';
import { pressCallbacks, queueMeasureTask } from './domPhases';
import { isHeavyAnimationRunning } from './pageFlags';
import { handleError, safeExec } from './safeExecution';

const CAPTURE_ID = Symbol('captureId');

export type ActionOptions = {
  /** Updates the containers at once, even during a heavy animation. */
  forceSyncOnIOs?: boolean;
  /** Does not wait for the end of a heavy animation. */
  forceOnHeavyAnimation?: boolean;
  /** Accepts a global that was read before a wait. Only debugging builds check for that. */
  forceOutdated?: boolean;
};

/** One function per action: called with the payload, it runs all handlers of that action. */
export type Actions<Payloads> = {
  readonly [Name in keyof Payloads]-?: undefined extends Payloads[Name]
    ? (payload?: Payloads[Name], options?: ActionOptions) => void
    : (payload: Payloads[Name], options?: ActionOptions) => void;
};

export type ActionHandler<State, Payloads, Payload> = (
  global: State,
  actions: Actions<Payloads>,
  payload: Payload,
) => State | void | Promise<void>;

export function createStore<State extends object, Payloads extends object>(initialState: State) {
  type Handler = ActionHandler<State, Payloads, never>;

  let currentGlobal = initialState;
  // The first render must not wait for an animation.
  let shouldForcePass = true;
  let isPassHeldBack = false;
  let captured: { id: number; global: State } | undefined;

  const handlers: Partial<Record<keyof Payloads, Handler[]>> = {};
  const actions = {} as Record<keyof Payloads, (payload: unknown, options?: ActionOptions) => void>;
  const queue: (() => void)[] = [];
  const { withGlobal, updateContainers } = createContainers(() => currentGlobal);
  let listeners: ((global: State) => void)[] = [updateContainers];

  const scheduleListeners = throttleToTickEnd(runListenersWhenCalm);

  function getGlobal(): State {
    if (!IS_DEBUG) return currentGlobal;

    // Every copy of this global carries the id, so that `setGlobal` can recognize one that was read before a wait.
    if (!captured) {
      const id = Math.random();
      captured = { id, global: { ...currentGlobal, [CAPTURE_ID]: id } };
      scheduleAtTickEnd(() => {
        captured = undefined;
      });
    }
    return captured.global;
  }

  function setGlobal(global: State, options?: ActionOptions) {
    if (typeof global !== 'object' || global === null) return;
    if (global === currentGlobal || global === captured?.global) return;

    if (IS_DEBUG) {
      const id = (global as { [CAPTURE_ID]?: number })[CAPTURE_ID];
      if (!options?.forceOutdated && id !== undefined && id !== captured?.id) {
        throw new Error('[VexelN.setGlobal] Attempt to set an outdated global');
      }
      if (captured) captured = { id: captured.id, global: { ...global, [CAPTURE_ID]: captured.id } };
    }

    currentGlobal = global;
    if (options?.forceSyncOnIOs) {
      runListeners();
    } else {
      if (options?.forceOnHeavyAnimation) shouldForcePass = true;
      scheduleListeners();
    }
  }

  function runListenersWhenCalm() {
    isPassHeldBack = !shouldForcePass && isHeavyAnimationRunning();
    shouldForcePass = false;
    if (isPassHeldBack) queueMeasureTask(scheduleListeners);
    else runListeners();
  }

  // Whoever presses something during an animation means what their last press has led to.
  pressCallbacks.addCallback(() => {
    if (isPassHeldBack) runListeners();
  });

  function runListeners() {
    isPassHeldBack = false;
    for (const listener of listeners) {
      try {
        listener(currentGlobal);
      } catch (error) {
        handleError(error);
      }
    }
  }

  function addGlobalListener(listener: (global: State) => void) {
    listeners = [...listeners, listener];
  }

  function removeGlobalListener(listener: (global: State) => void) {
    listeners = listeners.filter((current) => current !== listener);
  }

  function getActions() {
    return actions as Actions<Payloads>;
  }

  /** Handlers of one action run in the order in which they were added; each sees the global that the last one left. */
  function addActionHandler<Name extends keyof Payloads>(
    name: Name,
    handler: ActionHandler<State, Payloads, Payloads[Name]>,
  ) {
    actions[name] ??= (payload, options) => dispatch(name, payload, options);
    handlers[name] = [...(handlers[name] ?? []), handler as Handler];
  }

  /**
   * Loads the handlers of some actions when one of these is first called. Calls wait until all handlers are there, and
   * then run in their order.
   */
  function addLateActions(names: readonly (keyof Payloads)[], loadHandlers: () => Promise<unknown>) {
    let waitingCalls: NoneToVoid[] = [];
    const runWaitingCalls = () => {
      const calls = waitingCalls;
      waitingCalls = [];
      for (const call of calls) safeExec(call);
    };

    for (const name of names) {
      actions[name] = (payload, options) => {
        if (handlers[name] && !waitingCalls.length) {
          dispatch(name, payload, options);
          return;
        }
        waitingCalls.push(() => dispatch(name, payload, options));
        if (waitingCalls.length === 1) void loadHandlers().then(runWaitingCalls);
      };
    }
  }

  /**
   * Hands all calls of some actions to `guard`, until the returned function is called. `run` makes the call after all.
   */
  function guardActions<Name extends keyof Payloads>(
    names: readonly Name[],
    guard: (payload: Payloads[Name], run: NoneToVoid) => void,
  ): NoneToVoid {
    const unguarded = names.map((name) => [name, actions[name]] as const);
    for (const [name, run] of unguarded) {
      actions[name] = (payload, options) => guard(payload as Payloads[Name], () => run(payload, options));
    }
    return () => {
      for (const [name, run] of unguarded) actions[name] = run;
    };
  }

  /** An action called by a handler waits until all handlers of the current one are done. */
  function dispatch(name: keyof Payloads, payload: unknown, options?: ActionOptions) {
    queue.push(() => {
      for (const handler of handlers[name]!) {
        const result = handler(getGlobal(), getActions(), payload as never);
        if (typeof result === 'object' && result !== null && !('then' in result)) setGlobal(result as State, options);
      }
    });
    if (queue.length > 1) return;

    try {
      while (queue.length) {
        queue[0]();
        queue.shift();
      }
    } finally {
      queue.length = 0;
    }
  }

  if (IS_DEBUG && typeof window !== 'undefined') Object.assign(window, { getGlobal, setGlobal });

  return {
    getGlobal,
    setGlobal,
    getActions,
    addActionHandler,
    addLateActions,
    guardActions,
    withGlobal,
    addGlobalListener,
    removeGlobalListener,
  };
}

export type Store<State extends object, Payloads extends object> = ReturnType<typeof createStore<State, Payloads>>;
