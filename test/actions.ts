import { vi } from 'vitest';

type Methods = typeof import('../src/api/worker/methods');
type MethodName = keyof Methods;
type Answer<Name extends MethodName> = Awaited<ReturnType<Methods[Name]>> | undefined;
type Answers = {
  [Name in MethodName]?: (...args: Parameters<Methods[Name]>) => Answer<Name> | Promise<Answer<Name>>;
};

let answers: Answers = {};

/**
 * What actions get in place of the worker, which answers nothing unless the test says so. Tests in a browser always have
 * it, others by `vi.mock('../../app/callApi', () => import('../../test/actions'))`.
 */
export const callApi = vi.fn(async (name: MethodName, ...args: unknown[]) =>
  (answers[name] as ((...args: unknown[]) => unknown) | undefined)?.(...args),
);

export const cancelApiProgress = vi.fn();

let workerRunId = 1;

export const readWorkerRunId = () => `${workerRunId}`;

/** Nobody is at earlier calls any more. */
export function startNextWorker() {
  workerRunId++;
}

/** Also forgets the calls of the test before. */
export function answerCalls(newAnswers: Answers = {}) {
  answers = newAnswers;
  callApi.mockClear();
  cancelApiProgress.mockClear();
}

/** The arguments of every call of the method. */
export function getCalls<Name extends MethodName>(name: Name) {
  return callApi.mock.calls
    .filter(([called]) => called === name)
    .map(([, ...args]) => args as Parameters<Methods[Name]>);
}

/** Resolves when all calls made so far are answered, and what their answers bring about has happened. */
export function callsAnswered() {
  return new Promise<void>((resolve) => {
    setTimeout(resolve);
  });
}
