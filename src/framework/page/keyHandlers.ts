/** Elements that receive what the user types. */
export const TEXT_FIELD_SELECTOR = 'input, textarea, [contenteditable="true"]';

/** Latin keyboards write further letters, such as the Polish "ł", and signs while Alt is pressed. */
const WRITTEN_WITH_ALT = /^[\p{Script=Latin}\P{L}]$/u;

const HANDLER_NAMES_BY_KEY = {
  Enter: 'onEnter',
  Backspace: 'onBackspace',
  Delete: 'onDelete',
  Esc: 'onEsc',
  Escape: 'onEsc',
  ArrowUp: 'onUp',
  ArrowDown: 'onDown',
  ArrowLeft: 'onLeft',
  ArrowRight: 'onRight',
  Tab: 'onTab',
} as const;

type HandlerName = (typeof HANDLER_NAMES_BY_KEY)[keyof typeof HANDLER_NAMES_BY_KEY];
/** Returning false passes the key on to the layer below. */
// biome-ignore lint/suspicious/noConfusingVoidType: most handlers return nothing
export type KeyHandler = (event: KeyboardEvent) => boolean | void;
export type KeyHandlers = Partial<Record<HandlerName, KeyHandler>>;

// Some browsers mark keys that an input method has handled only by this old code.
const INPUT_METHOD_KEY_CODE = 229;

type Layer = { handler: KeyHandler; area?: string };

const layersByName = new Map<HandlerName, Layer[]>(Object.values(HANDLER_NAMES_BY_KEY).map((name) => [name, []]));

/**
 * Menus, dialogs and viewers push their handlers when they open: the newest layer gets the key first. What is always
 * there, such as the columns of the page, names its `area` by a selector. While the focus is inside of an area, the
 * layers of other areas come last.
 */
export function attachKeyHandlers(handlers: KeyHandlers, area?: string) {
  if (!hasHandlers()) document.addEventListener('keydown', handleKeyDown, true);

  const entries = Object.entries(handlers) as [HandlerName, KeyHandler | undefined][];
  const registered = entries.filter((entry): entry is [HandlerName, KeyHandler] =>
    Boolean(entry[1] && layersByName.has(entry[0])),
  );
  const layers = registered.map(([name, handler]) => ({ name, handler, area }));
  for (const layer of layers) layersByName.get(layer.name)!.push(layer);

  return () => {
    for (const layer of layers.splice(0)) {
      const list = layersByName.get(layer.name)!;
      list.splice(list.indexOf(layer), 1);
    }
    if (!hasHandlers()) document.removeEventListener('keydown', handleKeyDown, true);
  };
}

export function attachEscHandler(onEsc: KeyHandler, area?: string) {
  return attachKeyHandlers({ onEsc }, area);
}

/** Whether the key belongs to an input method, where Enter accepts a suggestion and Escape rejects it. */
export function isInputMethodKey({ isComposing, keyCode }: KeyboardEvent) {
  return isComposing || keyCode === INPUT_METHOD_KEY_CODE;
}

/** The letter of a shortcut. In other alphabets than the Latin one, the key's position tells the letter. */
export function getShortcutLetter({ key, code, altKey, target }: KeyboardEvent) {
  if (/^[a-z]$/i.test(key)) return key.toLowerCase();
  const isWritten = altKey && WRITTEN_WITH_ALT.test(key) && (target as Element).closest(TEXT_FIELD_SELECTOR);
  return isWritten ? '' : code.replace('Key', '').toLowerCase();
}

function hasHandlers() {
  return Array.from(layersByName.values()).some((list) => list.length > 0);
}

function handleKeyDown(event: KeyboardEvent) {
  const name = HANDLER_NAMES_BY_KEY[event.key as keyof typeof HANDLER_NAMES_BY_KEY];
  if (!name || isInputMethodKey(event)) return;

  // The list is copied, since a handler usually closes its layer and so removes itself.
  for (const { handler } of orderLayers(layersByName.get(name)!.toReversed())) {
    if (handler(event) !== false) {
      event.stopPropagation();
      return;
    }
  }
}

function orderLayers(layers: Layer[]) {
  const hasFocus = ({ area }: Layer) => Boolean(area && document.activeElement?.closest(area));
  if (!layers.some(hasFocus)) return layers;
  const isElsewhere = (layer: Layer) => Boolean(layer.area) && !hasFocus(layer);
  return [...layers.filter((layer) => !isElsewhere(layer)), ...layers.filter(isElsewhere)];
}
