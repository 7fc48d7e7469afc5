import type { ParlevoxClient, TlRequest } from '../src/api/kordex';
import { setClient } from '../src/api/worker/client';

/** Lets methods of the worker run against answers that the test makes up; gives the list of what they ask. */
export function answerRequests(answer: (request: TlRequest) => unknown): TlRequest[] {
  const requests: TlRequest[] = [];
  const invoke = async (request: TlRequest) => {
    requests.push(request);
    return answer(request);
  };
  setClient({ invoke } as unknown as ParlevoxClient);
  return requests;
}
