/*
 * Runs a TURN server on this machine for phone calls. The first `start` opens it on a free port
 * with random credentials, later ones return the same connection details, and `stop` shuts it
 * down.
 */
import { createSocket } from 'node:dgram';
import { once } from 'node:events';
import { Api } from '../schema';
import { loadTurnServer } from './lazyPackages';

const ADDRESS = '127.0.0.1';

/** Passes on the packets of phone calls, so that the two people don't learn each other's address. */
export class CallRelay {
  private started?: Promise<Api.PhoneConnectionWebrtc>;
  private stopServer?: () => void;

  constructor(private randomText: (bytes: number) => string) {}

  start(): Promise<Api.PhoneConnectionWebrtc> {
    // The promise itself is kept, so calls that come while the server is still opening share it
    // too.
    this.started ??= this.open();
    return this.started;
  }

  stop(): void {
    this.stopServer?.();
  }

  private async open(): Promise<Api.PhoneConnectionWebrtc> {
    const TurnServer = loadTurnServer();
    const port = await findFreePort();
    const [username, password] = [this.randomText(6), this.randomText(12)];
    const server = new TurnServer({
      listeningIps: [ADDRESS],
      listeningPort: port,
      relayIps: [ADDRESS],
      authMech: 'long-term',
      realm: 'local',
      credentials: { [username]: password },
    });
    server.start();
    this.stopServer = () => server.stop();
    return new Api.PhoneConnectionWebrtc({ turn: true, id: 1n, ip: ADDRESS, ipv6: '', port, username, password });
  }
}

async function findFreePort(): Promise<number> {
  // Port 0 lets the system choose a free one. The socket has to be closed before the TURN server
  // can bind to that port.
  const socket = createSocket('udp4').bind(0, ADDRESS);
  await once(socket, 'listening');
  const { port } = socket.address();
  socket.close();
  await once(socket, 'close');
  return port;
}
