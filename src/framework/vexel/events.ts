// Most handlers of the page share one listener per event type on the document. It finds them in the props of the nodes
// between the event's target and the body, so an element that comes or goes has nothing to register or to clean up.
import { IS_DEBUG } from '../../shared/constants';
import { logTable } from '../debug/log';
import { isInputMethodKey } from '../page/keyHandlers';
import { safeExec } from '../safeExecution';
import type { Props } from './elements';
import { completeClone, getHandlerProps, setHandlerProps } from './nodeLinks';

export type EventHandler = (event: Event) => void;
type Binding = { type: string; isCapture: boolean; isDelegated: boolean };

const RENAMED_TYPES: Record<string, string> = {
  change: 'input',
  doubleclick: 'dblclick',
  focus: 'focusin',
  blur: 'focusout',
};
// These events don't reach the document, or are meant only for the element itself.
const UNDELEGATED_TYPES = new Set([
  'scroll',
  'mouseenter',
  'mouseleave',
  'pointerenter',
  'pointerleave',
  'load',
  'error',
]);
const UNDELEGATED_TAGS = new Set(['video', 'audio', 'iframe']);

const bindings = new Map<string, Binding>();
/** For each event type that the document listens to, the names of the props that may handle it. */
const delegatedProps = new Map<string, string[]>();

/** Updates the handler of a prop like `onClick` or `onTouchStartCapture`. */
export function updateEventHandler(element: Element, tag: string, name: string, oldProps: Props, props: Props) {
  const { type, isCapture, isDelegated } = getBinding(tag, name);
  if (isDelegated) {
    setHandlerProps(element, props);
    return;
  }

  if (oldProps[name]) element.removeEventListener(type, oldProps[name] as EventHandler, isCapture);
  if (props[name]) element.addEventListener(type, props[name] as EventHandler, isCapture);
}

/** Whether events reach the handler through the document. Also makes the document listen to them. */
export function isDelegatedHandler(tag: string, name: string) {
  return name.startsWith('on') && getBinding(tag, name).isDelegated;
}

function getBinding(tag: string, name: string) {
  const isSpecialTag = tag === 'select' || UNDELEGATED_TAGS.has(tag);
  const key = isSpecialTag ? `${tag} ${name}` : name;
  let binding = bindings.get(key);
  if (!binding) {
    binding = createBinding(tag, name);
    bindings.set(key, binding);
    if (binding.isDelegated) delegate(binding.type, name);
  }
  return binding;
}

function createBinding(tag: string, name: string): Binding {
  const isCapture = name.endsWith('Capture');
  const plainType = name.slice(2, isCapture ? -'Capture'.length : undefined).toLowerCase();
  const type = plainType === 'change' && tag === 'select' ? plainType : (RENAMED_TYPES[plainType] ?? plainType);
  return { type, isCapture, isDelegated: !isCapture && !UNDELEGATED_TYPES.has(type) && !UNDELEGATED_TAGS.has(tag) };
}

function delegate(type: string, name: string) {
  const names = delegatedProps.get(type);
  if (!names) {
    document.addEventListener(type, handleEvent);
    delegatedProps.set(type, [name]);
  } else if (!names.includes(name)) {
    // A field may have both `onInput` and `onChange`, which mean the same event.
    names.push(name);
    names.sort((a, b) => b.localeCompare(a));
  }
}

function handleEvent(event: Event) {
  // An input method uses Enter, Escape, Tab and the arrow keys for its list of suggestions.
  if (event.type === 'keydown' && isInputMethodKey(event as KeyboardEvent)) return;

  const names = delegatedProps.get(event.type)!;
  let isStopped = false;
  const stop = () => {
    isStopped = true;
  };

  for (let node = event.target as Node | null; node; node = node.parentNode) completeClone(node);

  let node = event.target as Node | null;
  while (node && node !== document.body && !isStopped) {
    // The parent is read first, since a handler may remove its own element from the page.
    const { parentNode } = node;
    const props = getHandlerProps(node);
    if (props) {
      for (const name of names) {
        const handler = props[name] as EventHandler | undefined;
        if (handler && isHandledHere(node, name, event)) {
          const wrapper = wrapEvent(event, node, stop);
          safeExec(() => handler(wrapper));
        }
      }
    }
    node = parentNode;
  }
}

function isHandledHere({ nodeName }: Node, name: string, event: Event) {
  const { type, isDelegated } = getBinding(nodeName.toLowerCase(), name);
  return isDelegated && type === event.type;
}

/**
 * Wraps the event so that `currentTarget` is the handler's element, and so that
 * stopping it stops only the delegated handlers.
 */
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
  document.addEventListener('dblclick', () => logTable('DELEGATED EVENTS STATS', Object.fromEntries(delegatedProps)));
}
