import { IS_DEBUG } from '../../shared/constants';
import { throttleWith } from '../../shared/schedulers';
import { logError, logWarning } from '../debug/log';
import { queueMeasureTask, queueMutateTask } from '../domPhases';
import { safeExec } from '../safeExecution';
import {
  type ComponentInstance,
  type EffectCleanup,
  type EffectSlot,
  getDebugName,
  MountState,
  renderInstance,
  runEffectCleanup,
  startRenderPass,
  wasRenderedInPass,
} from './componentInstance';

const SLOW_EFFECT_MS = 7;

let pendingInstances = new Set<ComponentInstance>();
let deferredEffects = new Set<EffectSlot>();
let mutatePhaseEffects = new Set<EffectSlot>();
let isPassOpen = false;

/** All changes before the next frame are handled in one pass. */
const requestUpdatePass = throttleWith(queueMeasureTask, runUpdatePass);

export function scheduleRender(instance: ComponentInstance) {
  pendingInstances.add(instance);
  requestUpdatePass();
}

/** An effect that is already scheduled keeps its place in the order. */
export function scheduleEffect(slot: EffectSlot, isMutatePhase: boolean) {
  (isMutatePhase ? mutatePhaseEffects : deferredEffects).add(slot);
  // `closeUpdatePass` runs effects that are added while a pass is open, or asks for another pass.
  if (!isMutatePhase || !isPassOpen) requestUpdatePass();
}

/**
 * Opens a pass and returns the function that closes it, which also runs the mutate-phase effects. Returns `undefined`
 * if a pass is open already: the effects then run when that one closes.
 */
export function openUpdatePass() {
  if (isPassOpen) return undefined;

  isPassOpen = true;
  return closeUpdatePass;
}

function closeUpdatePass() {
  const effects = mutatePhaseEffects;
  mutatePhaseEffects = new Set();
  runEffects(effects);
  isPassOpen = false;
  if (mutatePhaseEffects.size) requestUpdatePass();
}

function runUpdatePass() {
  const closePass = openUpdatePass();

  const instances = Array.from(pendingInstances).sort((a, b) => a.id - b.id);
  pendingInstances = new Set();

  const effects = deferredEffects;
  deferredEffects = new Set();
  runEffects(effects);

  queueMutateTask(() => {
    // The pass begins only here: components that earlier tasks of this frame have rendered used the old states.
    startRenderPass();
    for (const instance of instances) commitState(instance);

    // In the order of their ids parents come first, and their renders already include most of their pending children.
    for (const instance of instances) {
      if (instance.mountState === MountState.Mounted && !wasRenderedInPass(instance)) {
        safeExec(() => updateInstance(instance));
      }
    }

    closePass?.();
  });
}

function updateInstance(instance: ComponentInstance) {
  const oldChildren = instance.children;
  if (renderInstance(instance)) instance.onUpdate(instance, oldChildren);
}

function commitState({ states }: ComponentInstance) {
  if (!states) return;
  for (const slot of states) slot.value = slot.nextValue;
}

/** Runs all clean-ups before the first effect. */
function runEffects(slots: Set<EffectSlot>) {
  if (!slots.size) return;

  for (const slot of slots) measureSlowness('cleanup at effect', slot, runEffectCleanup);
  for (const slot of slots) measureSlowness('effect at', slot, runEffect);
}

function runEffect(slot: EffectSlot) {
  if (slot.instance.mountState !== MountState.Mounted) return;

  const cleanup = safeExec<unknown>(slot.effect, (error) => {
    logError(`[Vexel] Error in effect at cursor #${slot.cursor} in ${slot.instance.Component.name}`, error);
  });
  if (typeof cleanup === 'function') slot.cleanup = cleanup as EffectCleanup;
}

function measureSlowness(place: 'cleanup at effect' | 'effect at', slot: EffectSlot, run: (slot: EffectSlot) => void) {
  if (!IS_DEBUG) {
    run(slot);
    return;
  }

  const startedAt = performance.now();
  run(slot);
  const duration = performance.now() - startedAt;
  if (duration > SLOW_EFFECT_MS) {
    const name = getDebugName(slot.instance.Component);
    logWarning(`[Vexel] Slow ${place} cursor #${slot.cursor}: ${name}, ${Math.round(duration)} ms`);
  }
}
