import { IS_DEBUG_MORE } from '../shared/constants';

export type ErrorHandler = (error: unknown) => void;

let errorHandler: ErrorHandler = (error) => {
  console.error(error);
};

/** Sets where errors go; by default, to the console. The handler must not throw. */
export function setErrorHandler(handler: ErrorHandler) {
  errorHandler = handler;
}

export function handleError(error: unknown) {
  errorHandler(error);
}

/** Runs a function whose failure must not stop its caller. With deep debugging on, errors go straight to the debugger. */
export function safeExec<Result>(
  fn: () => Result,
  onError?: (error: unknown) => void,
  onFinally?: () => void,
): Result | undefined {
  if (IS_DEBUG_MORE) return fn();

  try {
    return fn();
  } catch (error) {
    onError?.(error);
    handleError(error);
    return undefined;
  } finally {
    onFinally?.();
  }
}
