// npm start: the client in development mode with the local messenger server, in one process.
import { join } from 'node:path';
import { ensureEmojiImages } from './assets/emojiImages.mjs';
import { importTypeScript } from './importTypeScript.mjs';
import { ensureChromium, ensurePackages, root } from './packages.mjs';

const DEFAULT_PORT = 1234;

ensurePackages();
// Any browser can open the client.
ensureChromium({ isOptional: true });
await ensureEmojiImages();

const { createServer } = await import('vite');
const { startLocalServer } = await importTypeScript('localServer/index.ts');
const messenger = await startLocalServer({ dataFolder: join(root, 'data') }).catch((error) => {
  console.error(error.message);
  process.exit(1);
});

const client = await createServer({
  root,
  configFile: join(root, 'vite.config.ts'),
  define: { __SERVER_PROFILE__: JSON.stringify(messenger.profile) },
  server: { host: '127.0.0.1', port: Number(process.env.PORT) || DEFAULT_PORT },
  clearScreen: false,
});
await client.listen();

const { port } = client.httpServer.address();
console.log(`
  Parlevox    http://localhost:${port}
  A second account beside the first: open http://127.0.0.1:${port}, or a private window.
  Ctrl+C ends both the client and the local server.
`);

for (const signal of ['SIGINT', 'SIGTERM']) {
  process.once(signal, async () => {
    await Promise.allSettled([client.close(), messenger.stop()]);
    process.exit(0);
  });
}
