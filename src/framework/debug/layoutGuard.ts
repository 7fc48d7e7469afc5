// Finds the code that reads layout or changes the DOM at the wrong time. Only for debugging: it wraps the engine's own
// getters and methods.

import { collectAnnouncedNodes, getDomPhase } from '../domPhases';
import { logError } from './log';

type Owner = { target: object | undefined; getters?: string[]; methods?: string[] };

/** Marks widgets of other libraries, which change the DOM in any phase. */
const FOREIGN_WIDGET_SELECTOR = '[data-foreign-widget]';

/**
 * Doubles as the switch: it is undefined while the guard is off.
 */
let restoreCallbacks: (() => void)[] | undefined;
let observer: MutationObserver | undefined;
/**
 * Nodes whose changes are accounted for. The set is handed to `collectAnnouncedNodes` while the
 * guard is on, and emptied after each batch of mutations.
 */
const expectedNodes = new Set<Node>();

export function enableLayoutReadGuard() {
  // A second run would wrap the wrappers and discard the callbacks that bring back the originals.
  if (restoreCallbacks) return;

  restoreCallbacks = [];
  collectAnnouncedNodes(expectedNodes);
  for (const { target, getters = [], methods = [] } of getOwners()) {
    if (!target) continue;
    for (const name of getters) wrapGetter(target, name);
    for (const name of methods) wrapMethod(target, name);
  }

  observer = new MutationObserver(reportMutations);
  // Only the body is observed, so changes in the head go unnoticed, as do edits to the data of
  // existing text nodes.
  observer.observe(document.body, { childList: true, attributes: true, subtree: true, characterData: false });
}

export function disableLayoutReadGuard() {
  if (!restoreCallbacks) return;

  for (const restore of restoreCallbacks) restore();
  restoreCallbacks = undefined;
  collectAnnouncedNodes(undefined);
  // Disconnecting also drops records that haven't been delivered yet, so the last changes before
  // this call may go unreported.
  observer!.disconnect();
  observer = undefined;
  expectedNodes.clear();
}

/**
 * Each name must stand under the object that itself owns the property, since the wrappers don't
 * search the prototype chain. `offsetWidth`, for example, belongs to `HTMLElement.prototype`;
 * listed under `Element.prototype`, it would be skipped silently. As this is a function, the DOM
 * globals are read only when the guard gets enabled.
 */
function getOwners(): Owner[] {
  return [
    {
      target: Element.prototype,
      getters: [
        'clientLeft',
        'clientTop',
        'clientWidth',
        'clientHeight',
        'scrollWidth',
        'scrollHeight',
        'scrollLeft',
        'scrollTop',
      ],
      methods: [
        'getClientRects',
        'getBoundingClientRect',
        'scrollBy',
        'scrollTo',
        'scrollIntoView',
        'scrollIntoViewIfNeeded',
      ],
    },
    {
      target: HTMLElement.prototype,
      getters: ['offsetLeft', 'offsetTop', 'offsetWidth', 'offsetHeight', 'offsetParent', 'innerText'],
      methods: ['focus'],
    },
    {
      target: window,
      getters: ['scrollX', 'scrollY', 'innerHeight', 'innerWidth'],
      methods: ['getComputedStyle'],
    },
    {
      target: globalThis.VisualViewport?.prototype,
      getters: ['height', 'width', 'offsetTop', 'offsetLeft'],
    },
    {
      target: Document.prototype,
      getters: ['scrollingElement'],
      methods: ['elementFromPoint'],
    },
    { target: HTMLInputElement.prototype, methods: ['select'] },
    { target: MouseEvent.prototype, getters: ['layerX', 'layerY', 'offsetX', 'offsetY'] },
    { target: Range.prototype, methods: ['getClientRects', 'getBoundingClientRect'] },
  ];
}

function wrapGetter(target: object, name: string) {
  const original = Object.getOwnPropertyDescriptor(target, name);
  if (!original?.get || !original.configurable) return;

  const { get } = original;
  // Spreading the descriptor keeps the setter, so assigning `scrollTop` works as before and isn't
  // reported. Only reading it is.
  Object.defineProperty(target, name, {
    ...original,
    // Has to be a method with its own `this`: the getter sits on a shared prototype and must run
    // on the object that is being read.
    get(this: unknown) {
      reportMeasurement(name);
      return get.call(this);
    },
  });
  restoreCallbacks!.push(() => Object.defineProperty(target, name, original));
}

function wrapMethod(target: object, name: string) {
  const original = Object.getOwnPropertyDescriptor(target, name);
  // Skips methods that the browser lacks, such as `scrollIntoViewIfNeeded` in some engines.
  if (typeof original?.value !== 'function' || !original.configurable) return;

  const method = original.value as (...args: unknown[]) => unknown;
  Object.defineProperty(target, name, {
    ...original,
    value(this: unknown, ...args: unknown[]) {
      reportMeasurement(name);
      return method.apply(this, args);
    },
  });
  restoreCallbacks!.push(() => Object.defineProperty(target, name, original));
}

/**
 * Only logs, so the wrapped getter or method still does its work and returns its result in any
 * phase.
 */
function reportMeasurement(name: string) {
  if (getDomPhase() !== 'measure') logError(`Unexpected measurement detected: ${name}`);
}

function reportMutations(records: MutationRecord[]) {
  // The observer gets its records in a microtask after the changes, so this is the phase at
  // delivery, and it decides for the whole batch.
  if (getDomPhase() !== 'mutate') {
    for (const { target, type, attributeName } of records) {
      // One reason is enough. Setting `class` on an unannounced node in the document is logged as
      // "class", while a `data-` attribute passes. For `childList` records `attributeName` is
      // null, so the log names the type instead.
      const isExpected =
        !document.contains(target) ||
        expectedNodes.has(target) ||
        mayBelongToForeignWidget(target as Element) ||
        (type === 'childList' && target instanceof HTMLElement && target.isContentEditable) ||
        attributeName?.startsWith('data-');
      if (!isExpected) logError(`Unexpected mutation detected: ${attributeName ?? type}`, target);
    }
  }

  // Runs in every phase, so an announcement covers one batch and can't excuse a later change to
  // the same node.
  expectedNodes.clear();
}

function mayBelongToForeignWidget(element: Element) {
  if (element.closest(FOREIGN_WIDGET_SELECTOR)) return true;
  // While a foreign widget is dragged, it changes the body so that no text gets selected.
  return element === document.body && Boolean(document.querySelector(FOREIGN_WIDGET_SELECTOR));
}
