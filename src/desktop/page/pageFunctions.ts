import type { HostMessage } from './installBridge';

// The source of these functions is sent to the page, so they can't use anything else from this module.

export function deliverMessage(event: string, detail: HostMessage) {
  window.dispatchEvent(new CustomEvent(event, { detail }));
}

export function writeTitle(title: string) {
  document.title = title;
}

/** The primary display comes first. */
export async function readDisplays() {
  type Screen = { left: number; top: number; width: number; height: number; isPrimary: boolean };
  const page = window as unknown as { getScreenDetails: () => Promise<{ screens: Screen[] }> };
  const { screens } = await page.getScreenDetails();
  return Array.from(screens)
    .sort((one, other) => Number(other.isPrimary) - Number(one.isPrimary))
    .map(({ left, top, width, height }) => ({ x: left, y: top, width, height }));
}
