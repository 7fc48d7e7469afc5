import type { IncomingMessage, ServerResponse } from 'node:http';

const OWN_HOST = /^(localhost|.+\.localhost|127\.\d+\.\d+\.\d+|\[::1\])$/;

/** The origin of the desktop client when it was loaded from disk. Web pages can't have this origin. */
const DISK = 'file://';

/**
 * Browsers let every web page send requests to this machine, but name the page's origin. Other programs send no origin.
 */
export function isFromThisMachine({ headers: { origin } }: IncomingMessage) {
  return !origin || origin === DISK || (URL.canParse(origin) && OWN_HOST.test(new URL(origin).hostname));
}

/** Refuses requests from foreign web pages. Returns whether it has done so. */
export function refuseStranger(request: IncomingMessage, response: ServerResponse) {
  if (isFromThisMachine(request)) return false;
  response.writeHead(403).end();
  return true;
}
