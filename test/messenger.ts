/*
 * Lets browser tests start a local server through a Vitest command, since the page can't start one
 * itself, and control it over HTTP. The control port links the steps: `play` posts to it, and the
 * hook after the tests stops the server with it.
 */
import { afterAll } from 'vitest';
import { commands } from 'vitest/browser';
import type { Control } from '../localServer';
import type { ServerProfile } from '../src/api/kordex';

declare module 'vitest/internal/browser' {
  interface BrowserCommands {
    startMessenger(): Promise<{ profile: ServerProfile; controlPort: number }>;
    stopMessenger(controlPort: number): Promise<void>;
  }
}

/**
 * Only the names of methods in `Control`; its other properties can't be played.
 */
type Action = {
  [Name in keyof Control]: Control[Name] extends (...args: never[]) => unknown ? Name : never;
}[keyof Control];

/** Starts a local server for the tests of one file in the browser. With `play`, tests control it. */
export async function startMessenger() {
  const { profile, controlPort } = await commands.startMessenger();
  afterAll(() => commands.stopMessenger(controlPort));

  async function play<Name extends Action>(
    action: Name,
    ...[details = {}]: Parameters<Control[Name]>
  ): Promise<ReturnType<Control[Name]>> {
    // Only the first argument is sent. Without one, the body is '{}'.
    const body = JSON.stringify(details);
    const response = await fetch(`http://127.0.0.1:${controlPort}/${action}`, { method: 'POST', body });
    if (!response.ok) throw new Error(await response.text());
    return response.json();
  }

  return { profile, play };
}
