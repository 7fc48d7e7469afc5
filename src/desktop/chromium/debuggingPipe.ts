/*
 * Exchanges JSON messages, each ended by a zero character, over two streams. `send` numbers a
 * request and stores its promise under that number; `receive` settles the promise when an answer
 * with the same id arrives, in whatever order answers come. Messages without an id but with a
 * method go to `onEvent`.
 */
import type { Readable, Writable } from 'node:stream';

export type Params = Record<string, unknown>;
type BrowserEvent = { method: string; params: Params; sessionId?: string };
type Message = Partial<BrowserEvent> & { id?: number; result?: unknown; error?: { message: string } };
type Question = { resolve: (result: unknown) => void; reject: (error: Error) => void };

const END_MESSAGE = 'The browser has ended.';

export type DebuggingPipe = ReturnType<typeof openDebuggingPipe>;

/** Speaks with a Chromium that was started with `--remote-debugging-pipe`. */
export function openDebuggingPipe(input: Writable, output: Readable, onEvent: (event: BrowserEvent) => void) {
  const questions = new Map<number, Question>();
  let lastId = 0;
  let rest = '';

  output.setEncoding('utf8');
  output.on('data', (text: string) => {
    // Chunks needn't end where messages do. After `A\0B`, A is handled and B stays in `rest`; a
    // following `C\0` completes BC and leaves `rest` empty.
    const messages = (rest + text).split('\0');
    rest = messages.pop()!;
    for (const message of messages) receive(JSON.parse(message) as Message);
  });
  output.on('close', () => {
    for (const { reject } of questions.values()) reject(new Error(END_MESSAGE));
    questions.clear();
  });
  // The browser may end while a message is being written. Code that waits for an
  // answer gets its error from the handler above.
  input.on('error', () => {});

  function receive({ id, result, error, method, params = {}, sessionId }: Message) {
    if (id === undefined) {
      if (method) onEvent({ method, params, sessionId });
      return;
    }
    const question = questions.get(id);
    questions.delete(id);
    if (error) question?.reject(new Error(error.message));
    else question?.resolve(result);
  }

  return {
    send<Result>(method: string, params: Params = {}, sessionId?: string): Promise<Result> {
      // The close handler rejects only the questions it finds when it runs. One added later would
      // wait forever.
      if (output.destroyed) return Promise.reject(new Error(END_MESSAGE));
      return new Promise((resolve, reject) => {
        lastId++;
        questions.set(lastId, { resolve: resolve as (result: unknown) => void, reject });
        input.write(`${JSON.stringify({ id: lastId, method, params, sessionId })}\0`);
      });
    },
  };
}
