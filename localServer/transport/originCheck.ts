import type { IncomingMessage, ServerResponse } from 'node:http';

const OWN_HOST = /^(localhost|.+\.localhost|127\.\d+\.\d+\.\d+|\[::1\])$/;

/** The client in the desktop window can come from disk. Web pages can't claim to. */
const DISK = 'file://';

/** Browsers let any web page write to this machine, and say which page it was. Other programs say nothing. */
export function isFromThisMachine({ headers: { origin } }: IncomingMessage) {
  return !origin || origin === DISK || (URL.canParse(origin) && OWN_HOST.test(new URL(origin).hostname));
}

/** Tells whether the request has been answered already. */
export function refuseStranger(request: IncomingMessage, response: ServerResponse) {
  if (isFromThisMachine(request)) return false;
  response.writeHead(403).end();
  return true;
}
