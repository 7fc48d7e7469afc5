import { once } from 'node:events';
import { rm } from 'node:fs/promises';
import { connect, createServer, type Server } from 'node:net';
import { text } from 'node:stream/consumers';

/**
 * Takes the lock, which is held as long as this process runs. If another process has it, passes the arguments to that
 * process and returns `undefined`.
 */
export async function takeLock(path: string, args: string[], onSecondLaunch: (args: string[]) => void) {
  const server = createServer(async (socket) => {
    try {
      onSecondLaunch(JSON.parse(await text(socket)) as string[]);
    } catch (error) {
      console.error(error);
    }
  });
  // Taking the lock comes first: if two starting processes first looked
  // for a running one, neither would find the other.
  while (!(await listen(server, path))) {
    if (await handOver(path, args)) return undefined;
    // The socket was left by a process that was killed.
    await rm(path, { force: true });
  }
  return () => server.close();
}

/** Returns false if another process uses the path, or has left its socket there. */
async function listen(server: Server, path: string) {
  server.listen(path);
  try {
    await once(server, 'listening');
    return true;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'EADDRINUSE') return false;
    throw error;
  }
}

function handOver(path: string, args: string[]) {
  return new Promise<boolean>((resolve) => {
    const socket = connect(path);
    socket.once('error', () => resolve(false));
    socket.once('connect', () => socket.end(JSON.stringify(args), () => resolve(true)));
  });
}
