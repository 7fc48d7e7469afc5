import type { DesktopBridge } from '../../shared/desktopBridge';

/** A message from a page to the host, sent as JSON. Only requests have an id, and only they are answered. */
export type PageMessage = { id?: number; name: string; args: unknown[] };

/** A message from the host to a page. */
export type HostMessage =
  { type: 'answer'; id: number; value?: unknown; error?: string } | { type: 'event'; event: string; args: unknown[] };

type Setup = { binding: string; messageEvent: string; requests: string[] };
type Callback = (...args: unknown[]) => void;
type Question = { resolve: (value: unknown) => void; reject: (error: Error) => void };

/**
 * Runs in every window before the page's own scripts. Its source is sent to the page,
 * so it can't use anything else from this module.
 */
export function installBridge({ binding, messageEvent, requests }: Setup) {
  const page = window as unknown as Record<string, unknown>;
  const post = page[binding] as (text: string) => void;
  delete page[binding];
  // The bridge is only for the client, and frames show pages of bots.
  if (window !== window.top || !/^(https?|file):$/.test(location.protocol)) return;

  const say = (message: PageMessage) => post(JSON.stringify(message));
  const questions = new Map<number, Question>();
  const callbacks = new Map<string, Set<Callback>>();
  let lastId = 0;

  window.addEventListener(messageEvent, (event) => {
    const message = (event as CustomEvent<HostMessage>).detail;
    if (message.type === 'event') {
      for (const callback of [...(callbacks.get(message.event) ?? [])]) callback(...message.args);
      return;
    }
    const question = questions.get(message.id);
    questions.delete(message.id);
    if (message.error === undefined) question?.resolve(message.value);
    else question?.reject(new Error(message.error));
  });

  function ask(name: string, args: unknown[]) {
    return new Promise((resolve, reject) => {
      lastId++;
      questions.set(lastId, { resolve, reject });
      say({ id: lastId, name, args });
    });
  }

  function on(event: string, callback: Callback) {
    const listeners = callbacks.get(event) ?? new Set();
    callbacks.set(event, listeners);
    // Wrapped, so that a callback that is added twice also has to be removed twice.
    const listener: Callback = (...args) => callback(...args);
    listeners.add(listener);
    if (listeners.size === 1) say({ name: 'listen', args: [event, true] });
    return () => {
      if (listeners.delete(listener) && !listeners.size) say({ name: 'listen', args: [event, false] });
    };
  }

  const bridge = Object.fromEntries(requests.map((name) => [name, (...args: unknown[]) => ask(name, args)]));
  window.desktopBridge = { ...bridge, on } as unknown as DesktopBridge;

  // Removes access to devices that the client doesn't use, so that no other page in the window can ask for it.
  for (const kind of ['bluetooth', 'serial', 'usb']) Reflect.deleteProperty(Navigator.prototype, kind);
  const isOfThisMachine = /^(localhost|127\.0\.0\.1|)$/.test(location.hostname);
  if (!isOfThisMachine) Reflect.deleteProperty(Navigator.prototype, 'hid');

  // The window also has the focus while a frame in it has.
  const tellFocus = () => say({ name: 'focusChange', args: [document.hasFocus()] });
  window.addEventListener('focus', tellFocus);
  window.addEventListener('blur', tellFocus);
  window.addEventListener('resize', () => say({ name: 'change', args: [] }));
  document.addEventListener('DOMContentLoaded', () => {
    tellFocus();
    say({ name: 'ready', args: [] });
  });
}
