import type { Api, TlRequest } from '../../kordex';
import type { AbortOptions } from '../abortControllers';
import { invokeRequest } from '../client';

/** The server works through long histories piece by piece: the request is repeated until nothing is left. */
export async function invokeUntilFinished(
  request: TlRequest<Api.messages.AffectedHistory>,
  options?: AbortOptions,
): Promise<true | undefined> {
  for (;;) {
    const answer = (await invokeRequest(request, options)) as Api.messages.AffectedHistory | undefined;
    if (!answer) return undefined;
    if (answer.offset <= 0) return true;
  }
}
