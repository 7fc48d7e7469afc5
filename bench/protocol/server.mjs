// Runs the local server in a thread of its own, with a second socket that carries bytes without any protocol.
import { parentPort } from 'node:worker_threads';
import { WebSocketServer } from 'ws';
import { importTypeScript } from '../../scripts/importTypeScript.mjs';

const { startLocalServer } = await importTypeScript('localServer/index.ts');
const { profile, controlPort } = await startLocalServer({ ports: 'free', hasControlPort: true, log() {} });

const PIECE = Buffer.alloc(128 * 1024, 1);
const plain = new WebSocketServer({ host: '127.0.0.1', port: 0, perMessageDeflate: false });
plain.on('connection', (socket) => {
  let missing = 0;
  socket.on('message', (data, isBinary) => {
    if (isBinary) {
      missing -= data.length;
      if (missing <= 0) socket.send('all');
      return;
    }
    const { direction, size } = JSON.parse(data);
    missing = size;
    if (direction === 'down') for (let sent = 0; sent < size; sent += PIECE.length) socket.send(PIECE);
  });
});
plain.once('listening', () => parentPort.postMessage({ profile, controlPort, plainPort: plain.address().port }));
