import { IS_DEBUG } from '../../shared/constants';
import { logError } from '../debug/log';
import { recordRender } from '../debug/statistics';
import { safeExec } from '../safeExecution';
import {
  type AnyComponent,
  type Component,
  NO_PROPS,
  normalizeOutput,
  type Props,
  type VexelNode,
  type VirtualElement,
} from './elements';

export enum MountState {
  New = 0,
  Mounted = 1,
  Unmounted = 2,
}

export type StateSlot = { value: unknown; nextValue: unknown; setter: (next: unknown) => void };
type MemoSlot = { value: unknown; dependencies: readonly unknown[] };
type RefSlot = { current: unknown };
export type EffectCleanup = () => void;
export type Effect = (() => EffectCleanup | undefined) | (() => void);
export type EffectSlot = {
  instance: ComponentInstance;
  cursor: number;
  effect: Effect;
  dependencies: readonly unknown[] | undefined;
  cleanup: EffectCleanup | undefined;
  releaseSignals: (() => void) | undefined;
};

let lastInstanceId = 0;

export class ComponentInstance {
  /** Parents are created before their children, so they have lower ids. */
  readonly id = ++lastInstanceId;

  mountState = MountState.New;

  children: VirtualElement[] = [];

  renderedValue: VexelNode = undefined;

  renderedInPass = 0;

  states: StateSlot[] | undefined = undefined;

  effects: EffectSlot[] | undefined = undefined;

  memos: MemoSlot[] | undefined = undefined;

  refs: RefSlot[] | undefined = undefined;

  /** The store's record of an instance that follows the global state. */
  container: unknown = undefined;

  onUnmount: ((instance: ComponentInstance) => void) | undefined = undefined;

  /** Whether the output contains refs or components that need a clean-up when it leaves the page. */
  hasCleanupBelow = false;

  constructor(
    readonly Component: AnyComponent,
    public props: Props,
    /** Updates the page after the instance has rendered by itself. */
    public onUpdate: (instance: ComponentInstance, oldChildren: VirtualElement[]) => void,
  ) {}
}

/** The instance whose component function is running, and how many hooks of each kind it has called. */
export const rendering = {
  instance: undefined as ComponentInstance | undefined,
  hasFailed: false,
  stateCursor: 0,
  effectCursor: 0,
  memoCursor: 0,
  refCursor: 0,
};

let currentPass = 1;

export function startRenderPass() {
  currentPass++;
}

export function wasRenderedInPass(instance: ComponentInstance) {
  return instance.renderedInPass === currentPass;
}

/**
 * Returns whether the output has to be brought to the page. If the component
 * returns the same object as before, it hasn't.
 */
export function renderInstance(instance: ComponentInstance) {
  instance.renderedInPass = currentPass;

  const outerInstance = rendering.instance;
  rendering.instance = instance;
  rendering.hasFailed = false;
  rendering.stateCursor = 0;
  rendering.effectCursor = 0;
  rendering.memoCursor = 0;
  rendering.refCursor = 0;

  const startedAt = IS_DEBUG ? performance.now() : 0;
  const output = safeExec(runComponent, reportRenderError);
  if (IS_DEBUG) recordRender(getDebugName(instance.Component), performance.now() - startedAt);

  rendering.instance = outerInstance;

  if (instance.mountState === MountState.Mounted && (rendering.hasFailed || output === instance.renderedValue)) {
    return false;
  }

  instance.renderedValue = output;
  instance.children = normalizeOutput(output);
  return true;
}

function runComponent() {
  const { Component, props } = rendering.instance!;
  return Component(props as never);
}

function reportRenderError(error: unknown) {
  rendering.hasFailed = true;
  logError(`[Vexel] Error while rendering component ${getDebugName(rendering.instance!.Component)}`, error);
}

export function mountInstance(instance: ComponentInstance) {
  renderInstance(instance);
  instance.mountState = MountState.Mounted;
}

/** An instance without states, effects, refs and `onUnmount` needs no clean-up. */
export function hasCleanup({ states, effects, refs, onUnmount }: ComponentInstance) {
  return (states ?? effects ?? refs ?? onUnmount) !== undefined;
}

export function unmountInstance(instance: ComponentInstance) {
  if (instance.mountState !== MountState.Mounted) return;

  const { effects, states, refs } = instance;
  if (effects) {
    for (const slot of effects) {
      runEffectCleanup(slot);
      slot.releaseSignals?.();
    }
  }
  instance.onUnmount?.(instance);
  instance.mountState = MountState.Unmounted;

  // Other code may still hold setters and refs. They must not keep the values in memory.
  if (states) for (const slot of states) slot.value = slot.nextValue = undefined;
  if (refs) for (const slot of refs) slot.current = undefined;
  instance.states = undefined;
  instance.effects = undefined;
  instance.memos = undefined;
  instance.refs = undefined;
  instance.onUnmount = undefined;
  instance.container = undefined;
  instance.renderedValue = undefined;
  instance.children = [];
  instance.props = NO_PROPS;
}

export function runEffectCleanup(slot: EffectSlot) {
  const { cleanup } = slot;
  if (!cleanup) return;

  slot.cleanup = undefined;
  safeExec(cleanup, (error) => {
    logError(`[Vexel] Error in effect cleanup at cursor #${slot.cursor} in ${slot.instance.Component.name}`, error);
  });
}

/** Makes a component skip renders by its parent when its props are the same as before. */
export function memo<Wrapped extends AnyComponent>(component: Wrapped): Wrapped {
  const render = component as unknown as Component<unknown>;
  function VexelMemoWrapper(props: unknown) {
    return render(props);
  }
  VexelMemoWrapper.innerDebugName = getDebugName(component);
  VexelMemoWrapper.isMemo = true as const;
  return VexelMemoWrapper as unknown as Wrapped;
}

export function getDebugName({ name, innerDebugName }: AnyComponent) {
  if (name === 'VexelNContainer') return `container>${innerDebugName}`;
  if (name === 'VexelMemoWrapper') return `memo>${innerDebugName}`;
  return innerDebugName ? `${name}>${innerDebugName}` : name;
}
