import { type Browser, firefox } from 'playwright-core';
import { findFirefox } from '../../scripts/packages.mjs';

type Session = {
  send(method: string, params?: unknown): Promise<unknown>;
};

type BrowserInside = {
  _connection: { toImpl(browser: Browser): { _browserSession: Session } };
};

/** Playwright calls this method for each new context, but the installed Firefox doesn't know it yet. */
const UNKNOWN_METHOD = 'emulation.setMediaFeaturesOverride';

export async function launchFirefox(preferences: Record<string, boolean> = {}) {
  const browser = await firefox.launch({
    channel: 'moz-firefox',
    executablePath: findFirefox(),
    firefoxUserPrefs: {
      // Without these settings, Firefox behaves as if there were no mouse.
      'ui.primaryPointerCapabilities': 6,
      'ui.allPointerCapabilities': 6,
      // Lets Firefox play sound on a machine without speakers.
      'media.cubeb.force_mock_context': true,
      ...preferences,
    },
  });
  const { _browserSession } = (browser as unknown as BrowserInside)._connection.toImpl(browser);
  const sessions: Session = Object.getPrototypeOf(_browserSession);
  const { send } = sessions;
  sessions.send = function (method, params) {
    return method === UNKNOWN_METHOD ? Promise.resolve({}) : send.call(this, method, params);
  };
  return browser;
}
