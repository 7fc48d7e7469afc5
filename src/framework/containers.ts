import { IS_DEBUG, IS_DEBUG_MORE } from '../shared/constants';
import { logObjectDifference, objectsShallowEqual } from '../shared/equality';
import { logTable, logWarning } from './debug/log';
import { handleError } from './safeExecution';
import { type ComponentInstance, getDebugName, rendering } from './vexel/componentInstance';
import { type AnyComponent, type Component, createElement, type Props } from './vexel/elements';
import { scheduleRender } from './vexel/updatePass';

const SLOW_PASS_MS = 7;

/** Says whether a container follows the global. With `stickTo` it does so only while the given value stays the same. */
export type ActivationFn<State, OwnProps> = (
  global: State,
  ownProps: OwnProps,
  stickTo: (value: unknown) => boolean,
) => boolean;

/** The parent's value wins over a mapped one of the same name, so mappers can't return names that the parent passes. */
type MappedProps<OwnProps> = object & { [Name in keyof OwnProps]?: never };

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

/** The components that follow a store's global. */
export function createContainers<State extends object>(readGlobal: () => State) {
  const containers = new Set<ContainerRecord>();

  /**
   * Wraps a component so that it gets the mapped values as props and renders again when one of them changes.
   * The component's own props win over mapped ones of the same name.
   */
  function withGlobal<OwnProps extends object, StateProps extends MappedProps<OwnProps>>(
    mapStateToProps: (global: State, ownProps: OwnProps) => StateProps,
    activationFn?: ActivationFn<State, OwnProps>,
  ): (component: Component<OwnProps & StateProps>) => Component<OwnProps>;
  function withGlobal<OwnProps extends object>(
    mapStateToProps?: (global: State, ownProps: OwnProps) => MappedProps<OwnProps>,
    activationFn?: ActivationFn<State, OwnProps>,
  ): <AllProps extends object>(component: Component<AllProps>) => Component<OwnProps>;
  function withGlobal(
    mapStateToProps: (global: State, ownProps: never) => object = () => ({}),
    activationFn?: ActivationFn<State, never>,
  ): unknown {
    return (component: AnyComponent): AnyComponent => {
      const kind: ContainerKind = { mapStateToProps, activationFn, debugName: getDebugName(component) };

      // A memoized component gets an instance of its own: called as a plain function, it would render without its memo.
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
      if (shouldMap) record.mappedProps = mapProps(record, readGlobal()) ?? record.mappedProps;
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

    return activationFn(readGlobal() as never, ownProps as never, (value) => {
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

  return { withGlobal, updateContainers };
}

/** An empty map of props means that there is nothing to show any more. The container then keeps its old props. */
function hasNews(mappedProps: object, oldProps: object | undefined) {
  if (!oldProps) return true;

  let count = 0;
  for (const name in mappedProps) {
    count++;
    // A new name counts as a change even when its value is `undefined`: if
    // another name has gone, the count stays the same.
    if ((mappedProps as Props)[name] !== (oldProps as Props)[name] || !(name in oldProps)) return true;
  }
  return count > 0 && count !== Object.keys(oldProps).length;
}
