import { arraysEqual } from './collections';

// biome-ignore lint/suspicious/noExplicitAny: the caches hold functions of every shape; their types stay outside
type AnyFunction = (...args: any[]) => unknown;

const resultsByFunction = new WeakMap<AnyFunction, Map<string, unknown>>();
const lastCallByFunction = new WeakMap<AnyFunction, { args: readonly unknown[]; result: unknown }>();

/** Keeps the result for each combination of arguments, compared as texts. Falsy results are not kept. */
export function memoizeByArgs<Args extends unknown[], Result>(fn: (...args: Args) => Result) {
  return (...args: Args): Result => {
    let results = resultsByFunction.get(fn);
    if (!results) {
      results = new Map();
      resultsByFunction.set(fn, results);
    }

    const key = args.map(String).join('_');
    const known = results.get(key) as Result | undefined;
    if (known) return known;

    const result = fn(...args);
    results.set(key, result);
    return result;
  };
}

/** Returns the last result again if the arguments are the same, compared by identity. */
export function memoizeLastCall<Args extends unknown[], Result>(fn: (...args: Args) => Result) {
  return (...args: Args): Result => {
    const last = lastCallByFunction.get(fn);
    if (last && arraysEqual(last.args, args)) return last.result as Result;

    const result = fn(...args);
    lastCallByFunction.set(fn, { args, result });
    return result;
  };
}

/**
 * Keeps the result for each object as long as the object exists.
 * Meant for lookup tables of records that are never changed in place.
 */
export function memoizeByObject<Source extends object, Result>(fn: (source: Source) => Result) {
  const results = new WeakMap<Source, { result: Result }>();
  return (source: Source): Result => {
    let known = results.get(source);
    if (!known) {
      known = { result: fn(source) };
      results.set(source, known);
    }
    return known.result;
  };
}

/** Loads only once for all callers, separately for each key. After a failure, the next call tries again. */
export function memoizeLoad<Result, Key = void>(load: (key: Key) => Promise<Result>) {
  const loads = new Map<Key, Promise<Result>>();
  return (key: Key): Promise<Result> => {
    let running = loads.get(key);
    if (!running) {
      running = load(key);
      loads.set(key, running);
      running.catch(() => loads.delete(key));
    }
    return running;
  };
}
