/*
 * Keeps values outside the global state and calls the subscribers when one is replaced. Each
 * signal holds its value and its callbacks in a closure, while one map for all signals remembers
 * how to end the subscriptions of each callback. Through that map a callback can be detached from
 * every signal at once.
 */
import { makeCallbackSet } from '../shared/callbackSet';
import type { NoneToVoid } from '../shared/schedulers';

const SIGNAL_MARK = Symbol('SIGNAL_MARK');

export type Signal<Value = unknown> = {
  (): Value;
  readonly [SIGNAL_MARK]: true;
  /** Returns the function that ends the subscription. */
  subscribe: (callback: NoneToVoid) => NoneToVoid;
};
export type SignalSetter<Value> = (value: Value) => void;

const unsubscribersByCallback = new Map<NoneToVoid, Set<NoneToVoid>>();

/** Makes a signal, a value that code can follow without changes of the global state. Returns its getter and setter. */
export function makeSignal<Value>(): [Signal<Value | undefined>, SignalSetter<Value | undefined>];
export function makeSignal<Value>(initial: Value): [Signal<Value>, SignalSetter<Value>];
export function makeSignal(initial?: unknown): [Signal, SignalSetter<unknown>] {
  let value = initial;
  const effects = makeCallbackSet();

  function subscribe(callback: NoneToVoid) {
    effects.addCallback(callback);

    function unsubscribe() {
      effects.removeCallback(callback);

      const unsubscribers = unsubscribersByCallback.get(callback);
      unsubscribers?.delete(unsubscribe);
      // Without this, the map would keep a callback, and all that its closure holds, after its
      // last subscription has ended.
      if (!unsubscribers?.size) unsubscribersByCallback.delete(callback);
    }

    const unsubscribers = unsubscribersByCallback.get(callback);
    if (unsubscribers) unsubscribers.add(unsubscribe);
    else unsubscribersByCallback.set(callback, new Set([unsubscribe]));

    return unsubscribe;
  }

  function setValue(newValue: unknown) {
    // Compares by identity: an object changed in place and set again notifies nobody.
    if (newValue === value) return;

    // The value is stored first, so callbacks that read the signal get the new one.
    value = newValue;
    effects.runCallbacks();
  }

  return [Object.assign(() => value, { [SIGNAL_MARK]: true as const, subscribe }), setValue];
}

export function hasSignalMark(value: unknown): value is Signal {
  return typeof value === 'function' && SIGNAL_MARK in value;
}

/** Ends the callback's subscriptions to all signals. */
export function dropSignalSubscriptions(callback: NoneToVoid) {
  const unsubscribers = unsubscribersByCallback.get(callback);
  if (!unsubscribers) return;

  // Each call deletes itself from the set, so the loop goes over a copy.
  for (const unsubscribe of Array.from(unsubscribers)) unsubscribe();
}
