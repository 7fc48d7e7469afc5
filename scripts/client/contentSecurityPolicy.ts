import type { Plugin } from 'vite';
import type { ServerProfile } from '../../src/api/kordex/serverProfile';
import { PUBLIC_LINK_HOSTS } from '../../src/shared/constants.ts';

const SECURE_PORT = 443;

/** Many hosts for static files read from this file which headers to send. */
const HEADERS_FILE = '_headers';

/**
 * Keeps pages of other origins from showing the client in a frame or controlling its window. Only headers can do this.
 */
const FRAME_RULE = "frame-ancestors 'self'";
const OPENER_HEADER = { 'Cross-Origin-Opener-Policy': 'same-origin-allow-popups' };

/**
 * Keeps the page from running foreign code and from connecting to anything but its servers. The page's workers follow
 * the same policy. The service worker only gets it from hosts that send the headers.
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
      // Only the client's own page gets the policy, not those of tests and benchmarks.
      path === '/index.html'
        ? [{ tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content }, injectTo: 'head-prepend' }]
        : [],
    generateBundle() {
      const headers = {
        'Content-Security-Policy': `${content}; ${FRAME_RULE}`,
        ...OPENER_HEADER,
        // Browsers would otherwise guess how long a page is valid, and miss new releases.
        'Cache-Control': 'no-cache',
      };
      const lines = Object.entries(headers).map(([name, value]) => `  ${name}: ${value}\n`);
      this.emitFile({ type: 'asset', fileName: HEADERS_FILE, source: `/*\n${lines.join('')}` });
    },
  };
}

function describePolicy(profile?: ServerProfile) {
  const servers = profile?.dataCentres.flatMap(getOrigins) ?? [];
  const { stripe, smartGlocal, smartGlocalTest } = profile?.paymentServices ?? {};
  const cardServices = [stripe, smartGlocal, smartGlocalTest].filter((address) => address !== undefined);
  // The client tells the hosts of public links whether somebody is signed in here.
  const linkHosts = Array.from(PUBLIC_LINK_HOSTS, (host) => `https://${host}`);
  const rules = {
    'default-src': ["'none'"],
    'script-src': ["'self'", "'wasm-unsafe-eval'"],
    'worker-src': ["'self'", 'blob:'],
    // The page adds style elements for themes and for the colours of names.
    'style-src': ["'self'", "'unsafe-inline'"],
    'img-src': ["'self'", 'blob:', 'data:'],
    'media-src': ["'self'", 'blob:', 'data:'],
    'font-src': ["'self'", 'data:'],
    'manifest-src': ["'self'"],
    // Payment providers and bots can have their pages on any host.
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
