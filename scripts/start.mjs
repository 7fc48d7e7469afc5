// npm start: the client with the local messenger server, in one process. With --dev, which is npm run dev, it comes
// straight from the sources and follows their changes.
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { ensureEmojiImages } from './assets/emojiImages.mjs';
import { importTypeScript } from './importTypeScript.mjs';
import { ensureChromium, ensurePackages, root } from './packages.mjs';

const address = { host: '127.0.0.1', port: Number(process.env.PORT) || 1234 };
const configFile = join(root, 'vite.config.ts');

const { values } = parseArgs({ options: { dev: { type: 'boolean' } } });

ensurePackages();
// Any browser can open the client.
ensureChromium({ isOptional: true });
await ensureEmojiImages();
// Loading TypeScript sets it for development where nobody has, and the release would be a debug one.
if (!values.dev) process.env.NODE_ENV = 'production';

const vite = await import('vite');
const { startLocalServer } = await importTypeScript('localServer/index.ts');
const messenger = await startLocalServer({ dataFolder: join(root, 'data') }).catch((error) => {
  console.error(error.message);
  process.exit(1);
});

const client = await (values.dev ? serveSources() : serveRelease());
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

async function serveSources() {
  const define = { __SERVER_PROFILE__: JSON.stringify(messenger.profile) };
  const server = await vite.createServer({ root, configFile, define, server: address, clearScreen: false });
  return server.listen();
}

async function serveRelease() {
  const { ensureClientBuild } = await importTypeScript('scripts/ensureClientBuild.ts');
  const outDir = join(root, '.cache/client');
  await ensureClientBuild({ profile: messenger.profile, outDir });
  return vite.preview({ root, configFile, build: { outDir }, preview: address });
}
