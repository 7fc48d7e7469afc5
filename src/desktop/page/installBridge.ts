import type { DesktopBridge } from '../../shared/desktopBridge';

/** What a page says to the host, as JSON. Only requests have an id, and get an answer. */
export type PageMessage = { id?: number; name: string; args: unknown[] };

/** What the host says to a page. */
export type HostMessage =
  { type: 'answer'; id: number; value?: unknown; error?: string } | { type: 'event'; event: string; args: unknown[] };

type Setup = { binding: string; messageEvent: string; requests: string[] };
type Callback = (...args: unknown[]) => void;
type Question = { resolve: (value: unknown) => void; reject: (error: Error) => void };

/** Runs in every window before the page's own scripts, where nothing of this module exists beside it. */
export function installBridge({ binding, messageEvent, requests }: Setup) {
  const page = window as unknown as Record<string, unknown>;
  const post = page[binding] as (text: string) => void;
  delete page[binding];
  // Pages of bots are shown in frames.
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
    // The same callback may be there twice, and each goes by itself.
    const listener: Callback = (...args) => callback(...args);
    listeners.add(listener);
    if (listeners.size === 1) say({ name: 'listen', args: [event, true] });
    return () => {
      if (listeners.delete(listener) && !listeners.size) say({ name: 'listen', args: [event, false] });
    };
  }

  const bridge = Object.fromEntries(requests.map((name) => [name, (...args: unknown[]) => ask(name, args)]));
  window.desktopBridge = { ...bridge, on } as unknown as DesktopBridge;

  // The client uses no devices of these kinds, and nobody else in this window has a right to them.
  for (const kind of ['bluetooth', 'serial', 'usb']) Reflect.deleteProperty(Navigator.prototype, kind);
  const isOfThisMachine = /^(localhost|127\.0\.0\.1|)$/.test(location.hostname);
  if (!isOfThisMachine) Reflect.deleteProperty(Navigator.prototype, 'hid');

  // Focus within a frame is focus of the window.
  const tellFocus = () => say({ name: 'focusChange', args: [document.hasFocus()] });
  window.addEventListener('focus', tellFocus);
  window.addEventListener('blur', tellFocus);
  window.addEventListener('resize', () => say({ name: 'change', args: [] }));
  document.addEventListener('DOMContentLoaded', () => {
    tellFocus();
    say({ name: 'ready', args: [] });
  });
}
