import type { ParlevoxClient, TlRequest } from '../src/api/kordex';
import { setClient } from '../src/api/worker/client';

/** Answers the requests that methods of the worker send. Returns the list of these requests. */
export function answerRequests(answer: (request: TlRequest) => unknown): TlRequest[] {
  const requests: TlRequest[] = [];
  const invoke = async (request: TlRequest) => {
    requests.push(request);
    return answer(request);
  };
  setClient({ invoke } as unknown as ParlevoxClient);
  return requests;
}
