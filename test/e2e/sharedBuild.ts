import { cpSync, existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { type Plugin, preview } from 'vite';
import type { TestProject } from 'vitest/node';
import { API_HASH, API_ID, DATA_CENTRE_IDS, paymentServicesAt } from '../../localServer/profile';
import { buildClient } from '../../scripts/client/buildClient';
import type { ServerProfile } from '../../src/api/kordex/serverProfile';

const root = fileURLToPath(new URL('../..', import.meta.url));

/**
 * A client is built for one server, but each test file has its own. The build contains these values, which are replaced
 * by those of the server.
 */
const FINGERPRINT = 'fingerprint-of-the-server';
const MODULUS = 'modulus-of-the-server';
const portOf = (dcId: number) => 61_230 + dcId;
const placeholders: ServerProfile = {
  apiId: API_ID,
  apiHash: API_HASH,
  publicKeys: [{ fingerprint: FINGERPRINT, n: MODULUS, e: 65_537 }],
  dataCentres: DATA_CENTRE_IDS.map((id) => ({ id, host: '127.0.0.1', port: portOf(id) })),
  paymentServices: paymentServicesAt(portOf(DATA_CENTRE_IDS[0])),
};

/** Builds the client once for all test files of a run. */
export default async function setUp(project: TestProject) {
  if (project.getProvidedContext().clientFolder) return;
  // Each run has its own folder, since several can happen at the same time.
  const outDir = `${root}/.cache/e2e/${process.pid}`;
  await buildClient({ profile: placeholders, outDir, logLevel: 'error' });
  project.vitest.provide('clientFolder', outDir);
  return () => rm(outDir, { recursive: true, force: true });
}

/**
 * Serves the shared build as if it had been built for this server. By default without the headers of the build, since
 * not every host sends them.
 */
export function serveSharedBuild(outDir: string, profile: ServerProfile, { withHeaders = false } = {}) {
  const headers = fillIn(readFileSync(`${outDir}/_headers`, 'utf8'), profile).matchAll(/^ {2}(.+?): (.+)$/gm);
  const headerMap = new Map(Array.from(headers, ([, name, value]) => [name, value]));
  const filledIn = new Map<string, string>();
  const nameServer: Plugin = {
    name: 'name-server',
    configurePreviewServer({ middlewares }) {
      middlewares.use((request, response, next) => {
        if (withHeaders) response.setHeaders(headerMap);
        const { pathname } = new URL(request.url!, 'http://localhost');
        const path = `${outDir}${pathname === '/' ? '/index.html' : pathname}`;
        const type = /\.(html|js)$/.exec(path)?.[1];
        if (!type || !existsSync(path)) return next();
        const text = filledIn.get(path) ?? fillIn(readFileSync(path, 'utf8'), profile);
        filledIn.set(path, text);
        response.setHeader('Content-Type', type === 'js' ? 'text/javascript' : 'text/html');
        response.end(text);
      });
    },
  };
  const server = { host: '127.0.0.1', port: 0 };
  return preview({ root, build: { outDir }, preview: server, plugins: [nameServer], logLevel: 'error' });
}

/** Writes the shared build to the disk as if it had been built for this server. */
export function writeSharedBuild(outDir: string, profile: ServerProfile, target: string) {
  cpSync(outDir, target, { recursive: true, filter: (path) => !/img-apple-\d+$/.test(path) });
  for (const name of readdirSync(target, { recursive: true, encoding: 'utf8' })) {
    const path = `${target}/${name}`;
    if (/\.(html|js)$/.test(name)) writeFileSync(path, fillIn(readFileSync(path, 'utf8'), profile));
  }
}

function fillIn(text: string, { publicKeys: [key], dataCentres }: ServerProfile) {
  const named = text.replaceAll(FINGERPRINT, key.fingerprint).replaceAll(MODULUS, key.n);
  return dataCentres.reduce(
    (result, { id, port }) => result.replace(new RegExp(`\\b${portOf(id)}\\b`, 'g'), String(port)),
    named,
  );
}
