import { makeCallbackSet } from '../shared/callbackSet';
import { type NoneToVoid, throttleWith } from '../shared/schedulers';
import { scheduleAnimationFrame } from './frameScheduler';
import { isInputMethodKey, TEXT_FIELD_SELECTOR } from './page/keyHandlers';
import { safeExec } from './safeExecution';

export type DomPhase = 'measure' | 'mutate';
export type ReflowTask = (() => NoneToVoid | undefined) | (() => void);

let phase: DomPhase = 'measure';
let isMeasureStep = false;

/** Nodes that `mutateDuringMeasure` writes to. The debugging guard doesn't report them. */
let announcedNodes: Set<Node> | undefined;

let measureTasks: NoneToVoid[] = [];
let mutateTasks: NoneToVoid[] = [];
let reflowTasks: ReflowTask[] = [];

// Reading layout after a write makes the browser lay out the page again. So all code queues its reads and writes here,
// and each frame first runs all reads, then all writes.
const requestCycle = throttleWith((callback) => scheduleAnimationFrame(callback, true), runCycle);

export function getDomPhase() {
  return phase;
}

export function collectAnnouncedNodes(nodes: Set<Node> | undefined) {
  announcedNodes = nodes;
}

/** Queues a read of layout. */
export function queueMeasureTask(task: NoneToVoid) {
  measureTasks.push(task);
  requestCycle();
}

/** Queues a write to the DOM. */
export function queueMutateTask(task: NoneToVoid) {
  mutateTasks.push(task);
  // During the measure step the mutate step of the same cycle is still to come and runs this task.
  if (!isMeasureStep) requestCycle();
}

/** Queues a read that needs the writes of this frame. What it returns is run as a write once all such reads are done. */
export function queueReflowTask(task: ReflowTask) {
  reflowTasks.push(task);
  requestCycle();
}

/** Queues a write for after the reads of the next cycle, even when it is called from a write. */
export function queueMutateAfterMeasure(task: NoneToVoid) {
  queueMeasureTask(() => queueMutateTask(task));
}

/** Reads layout in the middle of a write. Costs a layout of the page: for the rare case that cannot wait. */
export function measureDuringMutate<Result>(read: () => Result): Result {
  if (phase !== 'mutate') throw new Error("The current phase is 'measure'");

  phase = 'measure';
  try {
    return read();
  } finally {
    phase = 'mutate';
  }
}

/** Writes to the given nodes during the measure phase. Only for writes that don't disturb other reads. */
export function mutateDuringMeasure<Result>(write: () => Result, nodes: Node | readonly Node[]): Result {
  if (phase !== 'measure') throw new Error("The current phase is 'mutate'");

  if (announcedNodes) {
    for (const node of nodes instanceof Node ? [nodes] : nodes) announcedNodes.add(node);
  }
  return write();
}

// Each step runs in its own microtask, which the step before has queued. This way, promise callbacks and mutation
// records of a step are handled before the next one.

function runCycle() {
  const tasks = measureTasks;
  measureTasks = [];
  isMeasureStep = true;
  runStep(tasks, runMutateStep);
}

function runMutateStep() {
  const tasks = mutateTasks;
  mutateTasks = [];
  isMeasureStep = false;
  phase = 'mutate';
  runStep(tasks, runReflowStep);
}

function runReflowStep() {
  const writes: NoneToVoid[] = [];
  phase = 'measure';
  try {
    // A reflow task may add further reflow tasks to the list.
    for (const task of reflowTasks) {
      const write = safeExec<unknown>(task);
      if (typeof write === 'function') writes.push(write as NoneToVoid);
    }
  } finally {
    reflowTasks = [];
    queueMicrotask(() => {
      phase = 'mutate';
      runStep(writes, finishCycle);
    });
  }
}

function finishCycle() {
  phase = 'measure';
}

/** `safeExec` lets errors through only with deep debugging on. The next step runs even then. */
function runStep(tasks: NoneToVoid[], nextStep: NoneToVoid) {
  try {
    for (const task of tasks) safeExec(task);
  } finally {
    queueMicrotask(nextStep);
  }
}

/** Called before a press is handled, to queue the tasks of changes that have waited for the end of an animation. */
export const pressCallbacks = makeCallbackSet();

/** Whether the last press was a letter for a field. */
let wasTyping = false;
let isKeyDown = false;

/**
 * On a busy page, users press again before the next frame. The handlers of the second press need the changes of the
 * first one. So the tasks of the frame run at once, with all steps, since microtasks come before the next listener.
 */
function catchUp(event: Event) {
  wasTyping = false;
  if (!event.isTrusted) return;
  pressCallbacks.runCallbacks();
  if (measureTasks.length || mutateTasks.length) runCycle();
}

/**
 * Letters typed into a field and repetitions of a held key don't need finished tasks, so many of them may share a
 * frame. The first letter after another press does: that press may have closed a menu or emptied the field.
 */
function catchUpWithKey(event: KeyboardEvent) {
  // `key` is missing in the key events that a browser sends when it fills in a form.
  const isTyping = event.key?.length === 1 && Boolean(document.activeElement?.matches(TEXT_FIELD_SELECTOR));
  const canWait = (isTyping && wasTyping && event.key !== ' ') || event.repeat || isInputMethodKey(event);
  if (!canWait) catchUp(event);
  wasTyping = isTyping;
  isKeyDown = true;
}

/** Text can also come without a key, such as that of a dictation or a password manager. */
function catchUpWithText(event: InputEvent) {
  if (!isKeyDown) catchUp(event);
}

if (typeof window !== 'undefined') {
  window.addEventListener('pointerdown', catchUp, true);
  window.addEventListener('keydown', catchUpWithKey, true);
  window.addEventListener('beforeinput', catchUpWithText, true);
  window.addEventListener(
    'keyup',
    () => {
      isKeyDown = false;
    },
    true,
  );
}
