import { once } from 'node:events';
import { rm } from 'node:fs/promises';
import { connect, createServer, type Server } from 'node:net';
import { text } from 'node:stream/consumers';

/** Holds the lock as long as this process runs. Undefined where another one has it: that one gets the arguments. */
export async function takeLock(path: string, args: string[], onSecondLaunch: (args: string[]) => void) {
  const server = createServer(async (socket) => {
    try {
      onSecondLaunch(JSON.parse(await text(socket)) as string[]);
    } catch (error) {
      console.error(error);
    }
  });
  // Whoever asked for the other one first could take its place while it starts.
  while (!(await listen(server, path))) {
    if (await handOver(path, args)) return undefined;
    // It is left of a process that was killed.
    await rm(path, { force: true });
  }
  return () => server.close();
}

/** False where somebody listens already, or did. */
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
