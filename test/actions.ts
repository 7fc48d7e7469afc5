import { vi } from 'vitest';

type Methods = typeof import('../src/api/worker/methods');
type MethodName = keyof Methods;
type Answer<Name extends MethodName> = Awaited<ReturnType<Methods[Name]>> | undefined;
type Answers = {
  [Name in MethodName]?: (...args: Parameters<Methods[Name]>) => Answer<Name> | Promise<Answer<Name>>;
};

let answers: Answers = {};

/**
 * The calls that actions make to the worker. They return nothing unless the test gives answers. Tests in a browser
 * always use this, others by `vi.mock('../../app/callApi', () => import('../../test/actions'))`.
 */
export const callApi = vi.fn(async (name: MethodName, ...args: unknown[]) =>
  (answers[name] as ((...args: unknown[]) => unknown) | undefined)?.(...args),
);

export const cancelApiProgress = vi.fn();

export const isWaitingForData = () => false;

let workerRunId = 1;

export const readWorkerRunId = () => `${workerRunId}`;

/** From now on, earlier calls belong to a worker that has ended. */
export function startNextWorker() {
  workerRunId++;
}

/** Sets the answers by method, and forgets all earlier calls. */
export function answerCalls(newAnswers: Answers = {}) {
  answers = newAnswers;
  callApi.mockClear();
  cancelApiProgress.mockClear();
}

/** Returns the arguments of all calls of a method. */
export function getCalls<Name extends MethodName>(name: Name) {
  return callApi.mock.calls
    .filter(([called]) => called === name)
    .map(([, ...args]) => args as Parameters<Methods[Name]>);
}

/** Resolves when all calls so far were answered and the page has handled the answers. */
export function callsAnswered() {
  return new Promise<void>((resolve) => {
    setTimeout(resolve);
  });
}
