/*
 * Runs the read and write queues in a page and checks the order of tasks, the phase rules and the
 * reports of the layout guard. Tasks note their turn in a log or try calls from inside a phase.
 * Results are awaited, since queued tasks run in a later frame. The steps of the guard test build
 * on each other, because one `console.error` spy collects the messages of them all.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../test/page';
import {
  disableLayoutReadGuard,
  enableLayoutReadGuard,
  measureDuringMutate,
  mutateDuringMeasure,
  queueMeasureTask,
  queueMutateTask,
  queueReflowTask,
  setErrorHandler,
} from './index';

// When an expectation fails, the last test doesn't reach its own call that switches the guard off.
afterEach(disableLayoutReadGuard);

test('a frame runs reads, writes and late reads in this order, also when one of them throws', async () => {
  const onError = vi.fn();
  setErrorHandler(onError);
  const log: string[] = [];
  const fail = () => {
    throw new Error('task');
  };

  queueMutateTask(() => {
    log.push('w0');
    // Queued during the mutate step, whose list is already taken, so it waits for the next cycle
    // and comes last.
    queueMutateTask(() => log.push('w3'));
  });
  // The failing task stands before `m1` and `r1` in their queues, and between `w0` and `w1` in the
  // writes, so each step has to go on after an error.
  for (const queue of [queueMeasureTask, queueMutateTask, queueReflowTask]) queue(fail);
  queueMeasureTask(() => {
    log.push('m1');
    // Queued during the measure step, so it joins the writes of the same cycle, behind `w0`.
    queueMutateTask(() => log.push('w1'));
  });
  queueReflowTask(() => {
    log.push('r1');
    return () => log.push('w2');
  });
  await pageUpdated();
  expect(log).toEqual(['m1', 'w0', 'w1', 'r1', 'w2', 'w3']);
  expect(onError).toHaveBeenCalledTimes(3);
});

test('layout is read during writes, and written during reads, only by the functions for that', async () => {
  // Outside of any task the phase is `measure`.
  expect(() => measureDuringMutate(() => 1)).toThrow("The current phase is 'measure'");
  expect(mutateDuringMeasure(() => 1, document.body)).toBe(1);
  const results = await new Promise((resolve) => {
    queueMutateTask(() => {
      expect(() => mutateDuringMeasure(() => 1, document.body)).toThrow("The current phase is 'mutate'");
      // Reached only if the expectation above holds; otherwise the promise stays pending and the
      // test can't pass.
      resolve(measureDuringMutate(() => document.body.clientWidth));
    });
  });
  expect(results).toBe(document.body.clientWidth);
});

test('the guard reports reads and changes in the wrong phase, and those only', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const node = document.body.appendChild(document.createElement('div'));
  await pageUpdated();
  enableLayoutReadGuard();

  node.className = 'unexpected';
  mutateDuringMeasure(() => {
    node.title = 'announced';
  }, node);
  node.getBoundingClientRect();
  await pageUpdated();
  // The guard gets all changes in one batch and can't tell them apart, so it accepts any change of an announced node.
  expect(log).not.toHaveBeenCalled();

  // This write happens outside a mutate task and is reported. In the task below it is the other
  // way round: the write is fine and the read is reported.
  node.className = 'unexpected again';
  queueMutateTask(() => {
    node.className = 'expected';
    node.getBoundingClientRect();
  });
  await pageUpdated();
  expect(log.mock.calls.map(([message]) => message)).toEqual([
    'Unexpected mutation detected: class',
    'Unexpected measurement detected: getBoundingClientRect',
  ]);

  disableLayoutReadGuard();
  queueMutateTask(() => node.getBoundingClientRect());
  await pageUpdated();
  expect(log).toHaveBeenCalledTimes(2);
  node.remove();
});
