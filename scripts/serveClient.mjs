// The client with the local messenger server, in one process.
import { join } from 'node:path';
import { ensureEmojiImages } from './assets/emojiImages.mjs';
import { importTypeScript } from './importTypeScript.mjs';
import { root } from './packages.mjs';

const address = { host: '127.0.0.1', port: Number(process.env.PORT) || 1234 };
const configFile = join(root, 'vite.config.ts');

/** Where a release is built that speaks with the local server. */
export const localBuildFolder = join(root, '.cache/client');

/** Comes straight from the sources and follows their changes, or as a release. */
export async function serveClient({ isLive = false } = {}) {
  await ensureEmojiImages();
  // Loading TypeScript sets it for development where nobody has, and the release would be a debug one.
  if (!isLive) process.env.NODE_ENV = 'production';

  const vite = await import('vite');
  const { startLocalServer } = await importTypeScript('localServer/index.ts');
  const messenger = await startLocalServer({ dataFolder: join(root, 'data') }).catch((error) => {
    console.error(error.message);
    process.exit(1);
  });
  const client = await (isLive ? serveSources(vite, messenger.profile) : serveRelease(vite, messenger.profile));
  // Vite's would end the process before the others have stored anything. Whoever serves the client listens from now on.
  process.removeAllListeners('SIGTERM');

  return {
    port: client.httpServer.address().port,
    stop: () => Promise.allSettled([client.close(), messenger.stop()]),
  };
}

async function serveSources(vite, profile) {
  const define = { __SERVER_PROFILE__: JSON.stringify(profile) };
  const server = await vite.createServer({ root, configFile, define, server: address, clearScreen: false });
  return server.listen();
}

async function serveRelease(vite, profile) {
  const { ensureClientBuild } = await importTypeScript('scripts/client/ensureClientBuild.ts');
  await ensureClientBuild({ profile, outDir: localBuildFolder });
  return vite.preview({ root, configFile, build: { outDir: localBuildFolder }, preview: address });
}
