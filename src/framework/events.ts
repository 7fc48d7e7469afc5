// Most handlers of the page share one listener per event type on the document.
import { IS_DEBUG } from '../shared/constants';
import { logTable } from './debugLog';
import { safeExec } from './safeExecution';

export type EventHandler = (event: Event) => void;
type HandlerSlot = `${string}:input` | `${string}:change` | (string & {});
type NodeWithHandlers = Node & { vexelHandlers?: Record<HandlerSlot, EventHandler | undefined> };

const RENAMED_TYPES: Record<string, string> = {
  doubleclick: 'dblclick',
  focus: 'focusin',
  blur: 'focusout',
};
// They never reach the document, or concern only the element itself.
const UNDELEGATED_TYPES = new Set([
  'scroll',
  'mouseenter',
  'mouseleave',
  'pointerenter',
  'pointerleave',
  'load',
  'error',
]);
const UNDELEGATED_TAGS = new Set(['VIDEO', 'AUDIO', 'IFRAME']);
// An input may have both handlers, and both mean this type.
const CHANGE_AS_INPUT_SLOT = 'input:change';

const handlerCounts: Record<string, number> = {};

/** Sets, replaces or removes the handler that an element has for a prop like `onClick` or `onTouchStartCapture`. */
export function updateEventHandler(
  element: Element,
  propName: string,
  oldHandler: EventHandler | undefined,
  newHandler: EventHandler | undefined,
) {
  const isCapture = propName.endsWith('Capture');
  const type = resolveEventType(element, propName, isCapture);

  if (isCapture || UNDELEGATED_TYPES.has(type) || UNDELEGATED_TAGS.has(element.tagName)) {
    if (oldHandler) element.removeEventListener(type, oldHandler, isCapture);
    if (newHandler) element.addEventListener(type, newHandler, isCapture);
    return;
  }

  const slot = type === 'input' && propName === 'onChange' ? CHANGE_AS_INPUT_SLOT : type;
  const node: NodeWithHandlers = element;
  node.vexelHandlers ??= {};
  const handlers = node.vexelHandlers;
  const hadHandler = handlers[slot] !== undefined;
  handlers[slot] = newHandler;
  if (hadHandler !== (newHandler !== undefined)) countHandler(type, newHandler ? 1 : -1);
}

/** To be called for elements that leave the page, so that types which nobody handles any more are not listened to. */
export function releaseEventHandlers(element: Element) {
  const handlers = (element as NodeWithHandlers).vexelHandlers;
  if (!handlers) return;

  for (const slot in handlers) {
    if (handlers[slot]) countHandler(slot === CHANGE_AS_INPUT_SLOT ? 'input' : slot, -1);
  }
  (element as NodeWithHandlers).vexelHandlers = undefined;
}

function resolveEventType(element: Element, propName: string, isCapture: boolean) {
  const type = propName.slice(2, isCapture ? -'Capture'.length : undefined).toLowerCase();
  if (type === 'change') return element.tagName === 'SELECT' ? 'change' : 'input';
  return RENAMED_TYPES[type] ?? type;
}

function countHandler(type: string, change: 1 | -1) {
  const count = (handlerCounts[type] ?? 0) + change;
  handlerCounts[type] = count;
  if (count === 1 && change === 1) document.addEventListener(type, handleEvent);
  if (count === 0) document.removeEventListener(type, handleEvent);
}

function handleEvent(event: Event) {
  let isStopped = false;
  const stop = () => {
    isStopped = true;
  };

  let node = event.target as NodeWithHandlers | null;
  while (node && node !== document.body && !isStopped) {
    // A handler may take its own element out of the page.
    const { parentNode, vexelHandlers } = node;
    if (vexelHandlers) {
      const handler = vexelHandlers[event.type];
      const changeHandler = event.type === 'input' ? vexelHandlers[CHANGE_AS_INPUT_SLOT] : undefined;
      if (handler || changeHandler) {
        const wrapper = wrapEvent(event, node, stop);
        if (handler) safeExec(() => handler(wrapper));
        if (changeHandler) safeExec(() => changeHandler(wrapper));
      }
    }
    node = parentNode;
  }
}

/** The native event as the handler's element would see it. Stopping it ends the walk through the handlers only. */
function wrapEvent(event: Event, currentTarget: Node, stop: () => void) {
  return new Proxy(event, {
    get(target, key) {
      if (key === 'currentTarget') return currentTarget;
      if (key === 'stopPropagation' || key === 'stopImmediatePropagation') return stop;

      const value: unknown = Reflect.get(target, key, target);
      return typeof value === 'function' ? value.bind(target) : value;
    },
    set: (target, key, value) => Reflect.set(target, key, value, target),
  });
}

if (IS_DEBUG && typeof document !== 'undefined') {
  document.addEventListener('dblclick', () => logTable('DELEGATED EVENTS STATS', handlerCounts));
}
