import { IS_DEBUG, IS_DEBUG_MORE } from '../shared/constants';
import { logObjectDifference, objectsShallowEqual } from '../shared/equality';
import { scheduleAtTickEnd, throttleToTickEnd } from '../shared/schedulers';
import { logTable, logWarning } from './debug/log';
import { queueMeasureTask } from './domPhases';
import { isHeavyAnimationRunning } from './pageFlags';
import { handleError } from './safeExecution';
import { type ComponentInstance, getDebugName, rendering } from './vexel/componentInstance';
import { type AnyComponent, type Component, createElement, type Props } from './vexel/elements';
import { scheduleRender } from './vexel/updatePass';

const SLOW_PASS_MS = 7;
const CAPTURE_ID = Symbol('captureId');

export type ActionOptions = {
  /** Updates the containers at once, even during a heavy animation. */
  forceSyncOnIOs?: boolean;
  /** Does not wait for the end of a heavy animation. */
  forceOnHeavyAnimation?: boolean;
  /** Accepts a global that was read before a wait. For debugging builds only, others do not check. */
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

/** Says whether a container follows the global. With `stickTo` it does so only while the given value stays the same. */
export type ActivationFn<State, OwnProps> = (
  global: State,
  ownProps: OwnProps,
  stickTo: (value: unknown) => boolean,
) => boolean;

type ContainerKind = {
  mapStateToProps: (global: never, ownProps: never) => object;
  activationFn: ActivationFn<never, never> | undefined;
  debugName: string;
};
type ContainerRecord = {
  kind: ContainerKind;
  instance: ComponentInstance;
  ownProps: object;
  mappedProps: object | undefined;
  mergedProps: object;
  stuckTo: unknown;
  updateCount: number;
};

export function createStore<State extends object, Payloads extends object>(initialState: State) {
  type Handler = ActionHandler<State, Payloads, never>;

  let currentGlobal = initialState;
  // The page's first pass must not wait for an animation.
  let shouldForcePass = true;
  let captured: { id: number; global: State } | undefined;

  const handlers: Partial<Record<keyof Payloads, Handler[]>> = {};
  const actions = {} as Record<keyof Payloads, (payload: unknown, options?: ActionOptions) => void>;
  const queue: (() => void)[] = [];
  const containers = new Set<ContainerRecord>();
  let listeners: ((global: State) => void)[] = [updateContainers];

  const scheduleListeners = throttleToTickEnd(runListenersWhenCalm);

  function getGlobal(): State {
    if (!IS_DEBUG) return currentGlobal;

    // The mark travels with every copy, so that one made before a wait is recognised.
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
    if (shouldForcePass) {
      shouldForcePass = false;
    } else if (isHeavyAnimationRunning()) {
      queueMeasureTask(scheduleListeners);
      return;
    }
    runListeners();
  }

  function runListeners() {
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

  /**
   * Wraps a component so that it gets the mapped values as props and renders again when one of them changes.
   * The component's own props win over mapped ones of the same name.
   */
  function withGlobal<OwnProps extends object, StateProps extends object>(
    mapStateToProps: (global: State, ownProps: OwnProps) => StateProps,
    activationFn?: ActivationFn<State, OwnProps>,
  ): (component: Component<OwnProps & StateProps>) => Component<OwnProps>;
  function withGlobal<OwnProps extends object>(
    mapStateToProps?: (global: State, ownProps: OwnProps) => object,
    activationFn?: ActivationFn<State, OwnProps>,
  ): <AllProps extends object>(component: Component<AllProps>) => Component<OwnProps>;
  function withGlobal(
    mapStateToProps: (global: State, ownProps: never) => object = () => ({}),
    activationFn?: ActivationFn<State, never>,
  ): unknown {
    return (component: AnyComponent): AnyComponent => {
      const kind: ContainerKind = { mapStateToProps, activationFn, debugName: getDebugName(component) };

      // Runs the component within the container's own instance, unless that would pass by its memo.
      function VexelNContainer(ownProps: object) {
        const props = getContainerProps(kind, ownProps);
        return component.isMemo
          ? createElement(component as Component, { ...props })
          : (component as Component<object>)(props);
      }
      VexelNContainer.innerDebugName = kind.debugName;
      return VexelNContainer;
    };
  }

  function getContainerProps(kind: ContainerKind, ownProps: object) {
    const instance = rendering.instance!;
    const record = (instance.container as ContainerRecord | undefined) ?? addContainer(kind, instance, ownProps);

    if (ownProps !== record.ownProps || !record.mappedProps) {
      const shouldMap =
        !record.mappedProps || (!objectsShallowEqual(ownProps, record.ownProps) && isActive(record, ownProps));
      record.ownProps = ownProps;
      if (shouldMap) record.mappedProps = mapProps(record, currentGlobal) ?? record.mappedProps;
      record.mergedProps = { ...record.mappedProps, ...ownProps };
    }
    return record.mergedProps;
  }

  function addContainer(kind: ContainerKind, instance: ComponentInstance, ownProps: object) {
    const record: ContainerRecord = {
      kind,
      instance,
      ownProps,
      mappedProps: undefined,
      mergedProps: ownProps,
      stuckTo: undefined,
      updateCount: 0,
    };
    instance.container = record;
    instance.onUnmount = removeContainer;
    containers.add(record);
    return record;
  }

  function removeContainer({ container }: ComponentInstance) {
    containers.delete(container as ContainerRecord);
  }

  function isActive(record: ContainerRecord, ownProps: object) {
    const { activationFn } = record.kind;
    if (!activationFn) return true;

    return activationFn(currentGlobal as never, ownProps as never, (value) => {
      if (!value) return false;
      record.stuckTo ??= value;
      return value === record.stuckTo;
    });
  }

  function mapProps({ kind, ownProps }: ContainerRecord, global: State): object | undefined {
    try {
      const mappedProps = kind.mapStateToProps(global as never, ownProps as never);
      if (IS_DEBUG && Object.values(mappedProps).some(Number.isNaN)) {
        logWarning(
          `[VexelN] Some of ${kind.debugName} mappers contain NaN values. ` +
            'This may cause redundant updates because of incorrect equality check.',
        );
      }
      return mappedProps;
    } catch (error) {
      handleError(error);
      return undefined;
    }
  }

  function updateContainers(global: State) {
    const startedAt = IS_DEBUG ? performance.now() : 0;

    for (const record of containers) {
      if (!isActiveSafely(record)) continue;

      const mappedProps = mapProps(record, global);
      if (!mappedProps || !hasNews(mappedProps, record.mappedProps)) continue;

      if (IS_DEBUG_MORE) {
        const title = `[VexelN] Will update ${record.kind.debugName} caused by:`;
        logObjectDifference(record.mappedProps ?? {}, mappedProps, title);
      }
      record.updateCount++;
      record.mappedProps = mappedProps;
      record.mergedProps = { ...mappedProps, ...record.ownProps };
      scheduleRender(record.instance);
    }

    if (IS_DEBUG) {
      const duration = performance.now() - startedAt;
      if (duration > SLOW_PASS_MS) logWarning(`[VexelN] Slow containers update: ${Math.round(duration)} ms`);
    }
  }

  function isActiveSafely(record: ContainerRecord) {
    try {
      return isActive(record, record.ownProps);
    } catch (error) {
      handleError(error);
      return false;
    }
  }

  if (IS_DEBUG && typeof document !== 'undefined') {
    Object.assign(window, { getGlobal, setGlobal });
    document.addEventListener('dblclick', () => {
      const rows = Array.from(containers, ({ kind, updateCount, mappedProps }) => ({
        DEBUG_componentName: kind.debugName,
        DEBUG_updates: updateCount,
        mappedProps,
      }));
      logTable(
        'GLOBAL CONTAINERS',
        rows.sort((a, b) => b.DEBUG_updates - a.DEBUG_updates),
      );
    });
  }

  return { getGlobal, setGlobal, getActions, addActionHandler, withGlobal, addGlobalListener, removeGlobalListener };
}

/** An empty map means that there is nothing to show any more: the container keeps what it has. */
function hasNews(mappedProps: object, oldProps: object | undefined) {
  if (!oldProps) return true;

  let count = 0;
  for (const name in mappedProps) {
    count++;
    if ((mappedProps as Props)[name] !== (oldProps as Props)[name]) return true;
  }
  return count > 0 && count !== Object.keys(oldProps).length;
}

export type Store<State extends object, Payloads extends object> = ReturnType<typeof createStore<State, Payloads>>;
