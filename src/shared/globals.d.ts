// Functions that exist in every thread: pages, workers and Node.
declare function setTimeout(handler: () => void, timeout?: number): number;
/**
 * Accepts undefined, so that cleanup code such as the `finally` block in `makePartAsker` needs no
 * check whether the timer was set.
 */
declare function clearTimeout(id: number | undefined): void;
declare function setInterval(handler: () => void, timeout?: number): number;
declare function clearInterval(id: number | undefined): void;
declare function queueMicrotask(callback: () => void): void;
declare const console: Record<'log' | 'warn' | 'error' | 'debug' | 'info', (...args: unknown[]) => void>;
declare const performance: { now(): number };
declare const process: { env: { NODE_ENV?: string } };
/**
 * Declared as a class and not only as a type, because `isLost` needs the value for `instanceof`.
 */
declare class Blob {
  readonly size: number;
  readonly type: string;
  slice(start?: number, end?: number, type?: string): Blob;
}
declare class File extends Blob {
  readonly name: string;
}
