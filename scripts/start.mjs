// npm start: runs the client and the local messenger server in one process. `npm run dev`, which adds --dev, serves the
// sources instead of a release, and changes appear in the page at once.
import { parseArgs } from 'node:util';
import { ensureChromium, ensurePackages } from './packages.mjs';
import { serveClient } from './serveClient.mjs';
import { whenToEnd } from './whenToEnd.mjs';

const { values } = parseArgs({ options: { dev: { type: 'boolean' } } });

await ensurePackages();
// Chromium is optional, since the client works in any browser.
await ensureChromium({ isOptional: true });

const { port, stop } = await serveClient({ isLive: values.dev });
console.log(`
  Parlevox    http://localhost:${port}
  A second account beside the first: open http://127.0.0.1:${port}, or a private window.
  Ctrl+C ends both the client and the local server.
`);

whenToEnd(async () => {
  await stop();
  process.exit(0);
});
