import type { Plugin } from 'vite';
import type { ServerProfile } from '../../src/api/kordex/serverProfile';
import { PUBLIC_LINK_HOSTS } from '../../src/shared/constants.ts';

const SECURE_PORT = 443;

/** Many hosts of plain files read from it which headers to send. */
const HEADERS_FILE = '_headers';

/** No page of another origin may lay buttons over the client or steer its window. The page itself can't say so. */
const FRAME_RULE = "frame-ancestors 'self'";
const OPENER_HEADER = { 'Cross-Origin-Opener-Policy': 'same-origin-allow-popups' };

/**
 * Keeps the page from running anything that is not its own, and from talking to anybody but its servers. The page hands
 * it on to its workers; the service worker has it only from hosts that send it as a header.
 */
export function contentSecurityPolicy(): Plugin {
  let content: string;

  return {
    name: 'content-security-policy',
    config() {
      const headers = { 'Content-Security-Policy': FRAME_RULE, ...OPENER_HEADER };
      return { server: { headers }, preview: { headers } };
    },
    configResolved({ define }) {
      const profile = define?.__SERVER_PROFILE__ as string | undefined;
      content = describePolicy(profile && profile !== 'undefined' ? (JSON.parse(profile) as ServerProfile) : undefined);
    },
    transformIndexHtml: (_html, { path }) =>
      // The pages for tests stand elsewhere and say so with a base address.
      path === '/index.html'
        ? [{ tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content }, injectTo: 'head-prepend' }]
        : [],
    generateBundle() {
      const headers = { 'Content-Security-Policy': `${content}; ${FRAME_RULE}`, ...OPENER_HEADER };
      const lines = Object.entries(headers).map(([name, value]) => `  ${name}: ${value}\n`);
      this.emitFile({ type: 'asset', fileName: HEADERS_FILE, source: `/*\n${lines.join('')}` });
    },
  };
}

function describePolicy(profile?: ServerProfile) {
  const servers = profile?.dataCentres.flatMap(getOrigins) ?? [];
  const { stripe, smartGlocal, smartGlocalTest } = profile?.paymentServices ?? {};
  const cardServices = [stripe, smartGlocal, smartGlocalTest].filter((address) => address !== undefined);
  // Where public links lead wants to know whether somebody is signed in here.
  const linkHosts = Array.from(PUBLIC_LINK_HOSTS, (host) => `https://${host}`);
  const rules = {
    'default-src': ["'none'"],
    'script-src': ["'self'", "'wasm-unsafe-eval'"],
    'worker-src': ["'self'", 'blob:'],
    // Themes and colours of people are written as style elements.
    'style-src': ["'self'", "'unsafe-inline'"],
    'img-src': ["'self'", 'blob:', 'data:'],
    'media-src': ["'self'", 'blob:', 'data:'],
    'font-src': ["'self'", 'data:'],
    'manifest-src': ["'self'"],
    // Pages of payment providers and bots, which can be anywhere.
    'frame-src': ['http:', 'https:'],
    'connect-src': ["'self'", 'blob:', 'data:', ...servers, ...cardServices, ...linkHosts],
    'base-uri': ["'none'"],
    'form-action': ["'none'"],
  };
  return Object.entries(rules)
    .map(([name, sources]) => [name, ...sources].join(' '))
    .join('; ');
}

function getOrigins({ host, alternateHost, port = SECURE_PORT }: ServerProfile['dataCentres'][number]) {
  const secure = port === SECURE_PORT ? 's' : '';
  return [host, ...(alternateHost ? [alternateHost] : [])].flatMap((name) =>
    ['http', 'ws'].map((scheme) => `${scheme}${secure}://${name}:${port}`),
  );
}
