// Runs the client and the local messenger server in one process.
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { ensureEmojiImages } from './assets/emojiImages.mjs';
import { importTypeScript } from './importTypeScript.mjs';
import { root } from './packages.mjs';

const address = { host: '127.0.0.1', port: Number(process.env.PORT) || 1234 };
const dataFolder = join(root, 'data');
const configFile = join(root, 'vite.config.ts');

/** The folder for releases that are built for the local server. */
export const localBuildFolder = join(root, '.cache/client');

/** Serves a release, or with `isLive` the sources, whose changes then appear in the page at once. */
export async function serveClient({ isLive = false } = {}) {
  await ensureEmojiImages();
  // If `NODE_ENV` weren't set, loading TypeScript would set it to "development", and the release would be a debug
  // build.
  if (!isLive) process.env.NODE_ENV = 'production';

  const vite = await import('vite');
  const { startLocalServer } = await importTypeScript('localServer/index.ts');
  const messenger = await startLocalServer({ dataFolder }).catch((error) => {
    console.error(error.message);
    process.exit(1);
  });
  process.on('uncaughtException', (error) => {
    // Somebody has deleted the folder to begin anew.
    const isDeleted = !existsSync(dataFolder);
    console.error(isDeleted ? `${dataFolder} is gone, so the local server ends. Start it again to begin anew.` : error);
    process.exit(1);
  });
  const client = await (isLive ? serveSources(vite, messenger.profile) : serveRelease(vite, messenger.profile));
  // Vite's own listener would end the process before the local server has stored its data. The caller adds another one.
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
