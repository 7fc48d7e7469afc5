// npm run desktop: shows the client in a window of its own, and runs the local server. With --client=FOLDER, it shows a
// client from `npm run build` with the servers of that build. --site=URL says where that client is published, since the
// window prefers it from there. Links can be given as further arguments.
import { readFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { join, resolve } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { parseArgs } from 'node:util';
import { importTypeScript } from './importTypeScript.mjs';
import { ensureChromium, ensurePackages, root } from './packages.mjs';
import { whenToEnd } from './whenToEnd.mjs';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { client: { type: 'string' }, site: { type: 'string' } },
});
const { site } = values;
if (site && !/^https?:\/\/./.test(site)) {
  console.error(`--site needs an address such as https://chat.example/, not "${site}".`);
  process.exit(1);
}
const folder = values.client && resolve(values.client);

await ensurePackages();
const executable = await ensureChromium();
const dataFolder = folder
  ? join(process.env.XDG_CONFIG_HOME || join(homedir(), '.config'), 'parlevox')
  : join(root, 'data/desktop');
const command = [
  process.execPath,
  fileURLToPath(import.meta.url),
  ...(folder ? [`--client=${folder}`] : []),
  ...(site ? [`--site=${site}`] : []),
];
let server;

const { ChromiumPlatform, HOSTED_PAGE, StartError, startHost } = await importTypeScript('src/desktop/index.ts');
const platform = new ChromiumPlatform({ executable, dataFolder, command });
const host = await startHost({
  platform,
  dataFolder,
  args: positionals,
  version: JSON.parse(readFileSync(join(root, 'package.json'), 'utf8')).version,
  getPages: folder ? () => ({ hosted: site?.replace(/\/?$/, '/') ?? HOSTED_PAGE, local: toPage(folder) }) : startServer,
}).catch(explain);
if (host) whenToEnd(() => host.quit());
else console.log('Parlevox runs already, and shows itself.');
await host?.ended;
await server?.stop();
process.exit(0);

async function explain(error) {
  if (!(error instanceof StartError)) throw error;
  console.error(error.message);
  // Those who have started the application from a menu see no terminal.
  if (!process.stderr.isTTY) await platform.showMessage(error.message);
  await server?.stop();
  process.exit(1);
}

async function startServer() {
  const { localBuildFolder, serveClient } = await import('./serveClient.mjs');
  server = await serveClient();
  return { hosted: `http://localhost:${server.port}/`, local: toPage(localBuildFolder) };
}

function toPage(clientFolder) {
  return pathToFileURL(join(clientFolder, 'index.html')).href;
}
