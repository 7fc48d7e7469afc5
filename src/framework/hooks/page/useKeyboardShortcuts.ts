/*
 * Matches key presses against text combinations through one `keydown` listener on the root
 * element, shared by all components that use the hook. Each component adds its handler to the
 * shared callback set when it mounts. On a press, that handler parses its combinations and runs
 * those that match.
 */
import { makeCallbackSet } from '../../../shared/callbackSet';
import { getShortcutLetter } from '../../page/keyHandlers';
import { useMountEffect } from '../state/effects';
import { useStableCallback } from '../state/useStableCallback';

type ShortcutHandler = (event: KeyboardEvent) => void;
type Combination = { modifiers: Set<string>; key?: string };

const MODIFIERS = new Set(['alt', 'ctrl', 'meta', 'mod', 'shift']);
const TYPING_TAGS = new Set(['INPUT', 'TEXTAREA', 'SELECT']);

const keyCallbacks = makeCallbackSet<[KeyboardEvent]>();
// The module can also be loaded where there is no document.
if (typeof document !== 'undefined') {
  document.documentElement.addEventListener('keydown', keyCallbacks.runCallbacks);
}

/** Takes handlers by combinations such as "Mod+Shift+K"; "Mod" is the command key or the control key. */
export function useKeyboardShortcuts(shortcuts: Record<string, ShortcutHandler | undefined>) {
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    if (TYPING_TAGS.has((event.target as Element).tagName)) return;

    // The loop doesn't stop at a match, so two spellings of the same combination both run.
    for (const [text, handler] of Object.entries(shortcuts)) {
      if (handler && matchesCombination(event, parseCombination(text))) handler(event);
    }
  });

  useMountEffect(() => keyCallbacks.addCallback(handleKeyDown));
}

/**
 * "Mod+Shift+K" becomes the modifiers `mod` and `shift` with the key `k`; text with modifiers
 * alone has no key and never matches.
 */
function parseCombination(text: string): Combination {
  const words = text
    .toLowerCase()
    .split('+')
    .map((word) => word.trim());
  return {
    modifiers: new Set(words.filter((word) => MODIFIERS.has(word))),
    key: words.find((word) => !MODIFIERS.has(word)),
  };
}

function matchesCombination(event: KeyboardEvent, { modifiers, key }: Combination) {
  // Modifiers must match exactly, so "Ctrl+K" ignores Ctrl+Shift+K. With `mod`, either control key
  // will do, and so will both together.
  const hasControlKeys = modifiers.has('mod')
    ? event.ctrlKey || event.metaKey
    : event.ctrlKey === modifiers.has('ctrl') && event.metaKey === modifiers.has('meta');

  return (
    hasControlKeys &&
    event.altKey === modifiers.has('alt') &&
    event.shiftKey === modifiers.has('shift') &&
    Boolean(key) &&
    (event.key.toLowerCase() === key || getShortcutLetter(event) === key)
  );
}
