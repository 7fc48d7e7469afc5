import { rm } from 'node:fs/promises';
import { connect, createServer } from 'node:net';
import { text } from 'node:stream/consumers';

/** Holds the lock as long as this process runs. Undefined where another one has it: that one gets the arguments. */
export async function takeLock(path: string, args: string[], onSecondLaunch: (args: string[]) => void) {
  if (await handOver(path, args)) return undefined;
  // It may be left of a process that was killed.
  await rm(path, { force: true });

  const server = createServer(async (socket) => {
    try {
      onSecondLaunch(JSON.parse(await text(socket)) as string[]);
    } catch (error) {
      console.error(error);
    }
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(path, resolve);
  });
  return () => server.close();
}

function handOver(path: string, args: string[]) {
  return new Promise<boolean>((resolve) => {
    const socket = connect(path);
    socket.once('error', () => resolve(false));
    socket.once('connect', () => socket.end(JSON.stringify(args), () => resolve(true)));
  });
}
