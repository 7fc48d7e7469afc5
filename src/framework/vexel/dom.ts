// Brings virtual elements to the page with as few changes to its nodes as possible.
import { IS_DEBUG } from '../../shared/constants';
import { objectsShallowEqual } from '../../shared/equality';
import { logError } from '../debug/log';
import { recordMemoCall } from '../debug/statistics';
import { type CloneRenderer, canCloneTag, cloneTemplate, createTemplate, noteRef, patchClone } from './clones';
import {
  ComponentInstance,
  getDebugName,
  hasCleanup,
  mountInstance,
  renderInstance,
  unmountInstance,
} from './componentInstance';
import { applyDefaultFormValues, applyFormValues, controlFormProps, isFormTag, updateProps } from './domProps';
import {
  getFirstNode,
  getKey,
  getLastNode,
  getOrderKey,
  getOutput,
  getPlaceKey,
  hasOrderChanged,
  isSamePlace,
  moveBefore,
  resolveSoleText,
  takePlace,
} from './elementPlaces';
import {
  type AnyComponent,
  type ComponentElement,
  type ElementKey,
  ElementKind,
  type EmptyElement,
  hasElementChanged,
  isParentElement,
  isSoleText,
  NO_PROPS,
  type TagElement,
  type TextElement,
  type VirtualElement,
} from './elements';
import { findLongestIncreasingRun } from './longestIncreasingRun';
import { openUpdatePass } from './updatePass';

type FormElement = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement;
type TagNode = HTMLElement | SVGElement;
type RefRecord = { current: TagNode | undefined };

const SVG_NAMESPACE = 'http://www.w3.org/2000/svg';
const MIN_MOUNTS_FOR_TEMPLATE = 3;

/**
 * These functions are handed to the cloning code, which calls them back for parts of a template
 * that need ordinary mounting or patching. They are function declarations, so they can be listed
 * before they are defined.
 */
const cloneRenderer: CloneRenderer = { mountChildren, patchChildren, patchTag, setRef };

/** For each container, a list with the element that it shows, or an empty list. */
const roots = new WeakMap<Node, VirtualElement[]>();

/** Shows the element in the container, in place of the last one. Without an element, the container becomes empty. */
export function render(element: VirtualElement | undefined, container: Element) {
  // The call may return nothing, in which case there is no pass to close here. Otherwise the pass
  // is closed in `finally`, because mounting can throw, for example in `checkKeys`.
  const closePass = openUpdatePass();
  const [oldElement] = roots.get(container) ?? [];
  const elements = element ? [element] : [];

  try {
    // The stored array is the one that `mount` and `patch` work on, so that the next call finds
    // the elements that really hold the nodes.
    roots.set(container, elements);
    if (oldElement && element) patch(oldElement, elements, 0, container, isSvgParent(container));
    else if (oldElement) remove(oldElement);
    else if (element) mount(elements, 0, container, null, isSvgParent(container));
  } finally {
    closePass?.();
  }
}

// Mounting

/** Whether the nodes made just now contain anything that needs a clean-up when it is removed. */
let hasMetCleanup = false;

function mount(elements: VirtualElement[], index: number, parent: Node, before: Node | null, isSvg: boolean) {
  // From here on only the returned element is used, since it is the one that holds the place in
  // the list and receives the nodes or the instance.
  const element = takePlace(elements, index);
  if (element.type === ElementKind.Component) {
    mountComponent(element, parent, before, isSvg);
  } else if (element.type === ElementKind.Fragment) {
    // Fragments and components have no node of their own. Their children go straight into the
    // parent, before the same reference node, which keeps them in order.
    mountAll(element.children, parent, before, isSvg);
  } else {
    parent.insertBefore(createNode(element, isSvg), before);
  }
}

function mountAll(elements: VirtualElement[], parent: Node, before: Node | null, isSvg: boolean) {
  for (let i = 0; i < elements.length; i++) mount(elements, i, parent, before, isSvg);
}

function mountComponent(element: ComponentElement, parent: Node, before: Node | null, isSvg: boolean) {
  const instance = new ComponentInstance(element.Component, element.props, patchInstance);
  element.componentInstance = instance;
  // The component function runs here, before any node of its output exists. `instance.children` is
  // filled only after this call.
  mountInstance(instance);

  // Tracking starts afresh for the output, so that clean-ups met in earlier siblings aren't
  // counted as part of this instance.
  const hadMetCleanup = startTrackingCleanup();
  const { children } = instance;
  const [output] = children;
  if (children.length === 1 && output.type === ElementKind.Tag && !isSvg && canCloneTag(output.tag)) {
    parent.insertBefore(cloneOutput(element.Component, takePlace(children, 0) as TagElement), before);
  } else {
    mountAll(children, parent, before, isSvg);
  }
  finishTrackingCleanup(instance, hadMetCleanup);
}

/**
 * Saves the flag of the surrounding subtree and clears it. Each call needs a matching
 * `finishTrackingCleanup` that gets the returned value, or the ancestors lose what was met before.
 */
function startTrackingCleanup() {
  const hadMetCleanup = hasMetCleanup;
  hasMetCleanup = false;
  return hadMetCleanup;
}

function finishTrackingCleanup(instance: ComponentInstance, hadMetCleanup: boolean) {
  // The flag is only ever raised. A later patch may skip the parts that hold refs, so not meeting
  // a clean-up then doesn't prove that there is none.
  if (hasMetCleanup) instance.hasCleanupBelow = true;
  // Passes the result on to the parent. If sibling A has a ref and B has nothing, B starts with a
  // cleared flag and keeps `hasCleanupBelow` false, but the flag becomes true again here for the
  // parent of both.
  hasMetCleanup ||= hadMetCleanup || hasCleanup(instance);
}

/** Clones the output from a template. Components that are mounted only once or twice don't get one. */
function cloneOutput(component: AnyComponent, element: TagElement) {
  // The count is kept on the component function, so all its instances share it. Mounts 1 and 2
  // create plain nodes, and mount 3 creates the template that later mounts reuse.
  component.mountCount = (component.mountCount ?? 0) + 1;
  if (component.mountCount < MIN_MOUNTS_FOR_TEMPLATE) return createTagNode(element, false);

  component.template ??= createTemplate(element);
  // A component can return different root tags from one render to the next, but its template fits
  // only the tag that it was made from.
  if (component.template.tag !== element.tag) return createTagNode(element, false);
  return cloneTemplate(component.template, element, cloneRenderer);
}

function createNode(element: EmptyElement | TextElement | TagElement, isSvg: boolean) {
  if (element.type === ElementKind.Tag) return createTagNode(element, isSvg || element.tag === 'svg');

  // An empty element still gets a text node without text. It marks the place in the page where
  // later output has to be inserted.
  element.target = document.createTextNode(element.type === ElementKind.Text ? element.value : '');
  return element.target;
}

function createTagNode(element: TagElement, isSvg: boolean) {
  const { tag } = element;
  const node = isSvg ? document.createElementNS(SVG_NAMESPACE, tag) : document.createElement(tag);
  element.target = node;

  if (!isFormTag(tag)) {
    if (element.props !== NO_PROPS) updateProps(node, tag, NO_PROPS, element.props, isSvg);
    finishTag(element, node, isSvg);
    return node;
  }

  // The element keeps the wrapped props, so that the next patch compares against the handlers that
  // are really attached.
  element.props = controlFormProps(element.props);
  updateProps(node, tag, NO_PROPS, element.props, isSvg);
  finishTag(element, node, isSvg);
  // Defaults come after the children, because a select needs its options first, and before the
  // actual values, so that `value` wins over `defaultValue` when both are given.
  applyDefaultFormValues(node as FormElement, element.props);
  applyFormValues(node as FormElement, NO_PROPS, element.props);
  return node;
}

function finishTag(element: TagElement, node: TagNode, isSvg: boolean) {
  // The content of `foreignObject` is HTML again, so its children must not be created in the SVG
  // namespace.
  mountChildren(element, node, isSvg && element.tag !== 'foreignObject');
  // The ref is set when the children are in the node, but the node itself is inserted into its
  // parent only later.
  if (element.props.ref) setRef(element.props.ref, node);
}

function mountChildren(element: TagElement, node: TagNode, isSvg = false) {
  const { children } = element;
  if (!children.length) return;

  if (IS_DEBUG) checkKeys(element);
  // `textContent` creates the node of a single text. `resolveSoleText` assigns this node to its element when it is
  // needed.
  if (isSoleText(children)) node.textContent = children[0].value;
  else mountAll(children, node, null, isSvg);
}

function setRef(ref: unknown, node: TagNode) {
  // A ref counts as a clean-up. Without this, `release` could skip the output of the surrounding
  // component, and the ref would go on holding a removed node.
  hasMetCleanup = true;
  noteRef();
  if (typeof ref === 'function') ref(node);
  else (ref as RefRecord).current = node;
}

/** Leaves a ref alone that another node has taken over already. */
function releaseRef(ref: unknown, node: TagNode) {
  // A function can't be asked which node it holds, so it gets `undefined` in any case. Only a
  // record can be compared with the node.
  if (typeof ref === 'function') ref(undefined);
  else if ((ref as RefRecord).current === node) (ref as RefRecord).current = undefined;
}

// Removing

function remove(element: VirtualElement) {
  if (element.type === ElementKind.Component || element.type === ElementKind.Fragment) {
    // The output has to be read before the unmount, which gives the instance a new, empty list of
    // children. The list read here stays intact.
    const children = getOutput(element);
    if (element.type === ElementKind.Component) unmountInstance(element.componentInstance!);
    for (const child of children) remove(child);
    return;
  }

  // `release` clears `target`, so the node must be remembered first.
  const node = element.target!;
  release(element);
  // Browser extensions may have removed the node already.
  node.remove();
}

/** Runs the clean-ups of everything in the subtree, but leaves its nodes in the page. */
function release(element: VirtualElement) {
  switch (element.type) {
    case ElementKind.Tag: {
      const { props, target } = element;
      if (props.ref) releaseRef(props.ref, target!);
      for (const child of element.children) release(child);
      element.target = undefined;
      break;
    }
    case ElementKind.Component: {
      const instance = element.componentInstance!;
      // Both are read before `unmountInstance` replaces the children. If nothing below needs a
      // clean-up, the whole output is skipped, which makes removing large subtrees cheap.
      const { children, hasCleanupBelow } = instance;
      unmountInstance(instance);
      if (hasCleanupBelow) for (const child of children) release(child);
      break;
    }
    case ElementKind.Fragment:
      for (const child of element.children) release(child);
      break;
    default:
      element.target = undefined;
  }
}

/** Removes the elements from the node. If the node holds nothing else, one call empties it. */
function removeAll(elements: VirtualElement[], node: Node) {
  if (!elements.length) return;

  // If the list begins with the first node of the parent and ends with its last one, no foreign
  // nodes lie before or after it, and clearing the parent removes just the list.
  const isAlone = node.firstChild === getFirstNode(elements[0]) && node.lastChild === getLastNode(elements.at(-1)!);
  if (isAlone) {
    for (const element of elements) release(element);
    node.textContent = '';
  } else {
    for (const element of elements) remove(element);
  }
}

// Patching

function patch(oldElement: VirtualElement, elements: VirtualElement[], index: number, parent: Node, isSvg: boolean) {
  // The same object means the same content, so the whole subtree is skipped.
  if (oldElement === elements[index]) return;

  if (hasElementChanged(oldElement, elements[index])) {
    // The position has to be read before the removal, since a removed node has no next sibling.
    const before = getLastNode(oldElement).nextSibling;
    remove(oldElement);
    mount(elements, index, parent, before, isSvg);
    return;
  }

  const element = takePlace(elements, index, oldElement);

  switch (element.type) {
    case ElementKind.Tag:
      patchTag(oldElement as TagElement, element, isSvg || element.tag === 'svg');
      break;
    case ElementKind.Component:
      patchComponent(oldElement as ComponentElement, element, parent, isSvg);
      break;
    case ElementKind.Fragment:
      patchSiblings((oldElement as typeof element).children, element.children, parent, isSvg);
      break;
    case ElementKind.Text: {
      const { target, value } = oldElement as typeof element;
      element.target = target;
      // The old value is compared instead of the text in the page, so an unchanged text costs no
      // access to the node.
      if (value !== element.value) target!.data = element.value;
      break;
    }
    default:
      element.target = (oldElement as typeof element).target;
  }
}

function patchComponent(oldElement: ComponentElement, element: ComponentElement, parent: Node, isSvg: boolean) {
  const instance = oldElement.componentInstance!;
  element.componentInstance = instance;
  if (element.Component.isMemo) {
    // On a hit the instance has already moved to the new element, and it keeps its old props,
    // which are equal to the new ones.
    const isHit = objectsShallowEqual(instance.props, element.props);
    if (IS_DEBUG) recordMemoCall(`${getDebugName(element.Component)}#${instance.id}`, isHit);
    if (isHit) return;
  }

  instance.props = element.props;
  // Rendering replaces `instance.children`, so the old list must be kept for the comparison.
  const { children } = instance;
  // This is false if the output is the same object or the component threw an error. In both cases
  // the nodes in the page stay as they are.
  if (!renderInstance(instance)) return;
  patchOutput(instance, children, parent, isSvg);
}

/** For an instance that has rendered by itself. Its old nodes tell which parent it belongs to. */
function patchInstance(instance: ComponentInstance, oldChildren: VirtualElement[]) {
  // Needs at least one old child with a node in the page. No caller passes the SVG state down
  // here, so it is derived from the parent node.
  const parent = getFirstNode(oldChildren[0]).parentNode!;
  patchOutput(instance, oldChildren, parent, isSvgParent(parent));
}

function patchOutput(instance: ComponentInstance, oldChildren: VirtualElement[], parent: Node, isSvg: boolean) {
  const hadMetCleanup = startTrackingCleanup();
  patchSiblings(oldChildren, instance.children, parent, isSvg);
  finishTrackingCleanup(instance, hadMetCleanup);
}

function patchTag(oldElement: TagElement, element: TagElement, isSvg: boolean) {
  const node = oldElement.target!;
  // If the cloning code has handled the update, nothing is left to do. Otherwise the node is
  // patched like any other.
  if (patchClone(node, oldElement, element, cloneRenderer)) return;

  element.target = node;

  const isForm = isFormTag(element.tag);
  // Must come before the props are compared: the wrapper gets a new input handler, which sees the
  // current `value` and the owner's current handlers.
  if (isForm) element.props = controlFormProps(element.props);

  const oldProps = oldElement.props;
  const { props } = element;
  if (oldProps !== props) {
    // An unchanged ref is left alone, so a ref function isn't called again on each render.
    if (oldProps.ref !== props.ref) {
      if (oldProps.ref) releaseRef(oldProps.ref, node);
      if (props.ref) setRef(props.ref, node);
    }
    updateProps(node, element.tag, oldProps, props, isSvg);
  }

  patchChildren(oldElement, element, node, isSvg && element.tag !== 'foreignObject');
  // Comes after the children, because the chosen value may belong to an option that was added just
  // now.
  if (isForm) applyFormValues(node as FormElement, oldProps, props);
}

function patchChildren(oldElement: TagElement, element: TagElement, node: TagNode, isSvg = false) {
  const oldChildren = oldElement.children;
  const { children } = element;
  if (IS_DEBUG) checkKeys(element);
  if (!children.length) {
    // A text set through `textContent` may not know its node yet, but `removeAll` compares and
    // removes by nodes.
    resolveSoleText(oldChildren, node);
    removeAll(oldChildren, node);
  } else if (!oldChildren.length) {
    insertRun(children, 0, children.length - 1, node, null, isSvg);
  } else if (isSoleText(oldChildren) && isSoleText(children)) {
    // The node is reached through its parent, because the old text element may have no `target`
    // yet.
    if (oldChildren[0].value !== children[0].value) node.firstChild!.nodeValue = children[0].value;
  } else {
    resolveSoleText(oldChildren, node);
    if (element.props.vexelFastList) patchFastList(oldChildren, children, node, isSvg);
    else patchSiblings(oldChildren, children, node, isSvg);
  }
}

/** Updates a list of elements without keys. Each element replaces the one at the same position. */
function patchSiblings(oldElements: VirtualElement[], elements: VirtualElement[], parent: Node, isSvg: boolean) {
  const commonLength = Math.min(oldElements.length, elements.length);
  // Surplus elements go first. With 5 old and 3 new elements, 3 and 4 are removed and 0 to 2 are
  // patched.
  for (let i = commonLength; i < oldElements.length; i++) remove(oldElements[i]);
  for (let i = 0; i < commonLength; i++) patch(oldElements[i], elements, i, parent, isSvg);

  if (elements.length > commonLength) {
    // Read after patching, since a patch may have replaced the last common node. There must be at
    // least one common element to insert behind.
    const before = getLastNode(elements[commonLength - 1]).nextSibling;
    insertRun(elements, commonLength, elements.length - 1, parent, before, isSvg);
  }
}

/** Mounts new elements in a fragment, so that the page gets all of them at once. */
function insertRun(
  elements: VirtualElement[],
  from: number,
  to: number,
  parent: Node,
  before: Node | null,
  isSvg: boolean,
) {
  // A single element needs no fragment and goes straight to its place.
  if (from === to) {
    mount(elements, from, parent, before, isSvg);
    return;
  }

  parent.insertBefore(buildRun(elements, from, to, isSvg), before);
}

function buildRun(elements: VirtualElement[], from: number, to: number, isSvg: boolean) {
  const fragment = document.createDocumentFragment();
  for (let i = from; i <= to; i++) mount(elements, i, fragment, null, isSvg);
  return fragment;
}

/**
 * Updates a list whose elements are identified by keys. Elements without a key are identified by their position.
 * Elements with an unchanged order key aren't moved. Of those without order keys, as few as possible are moved.
 */
function patchFastList(oldElements: VirtualElement[], elements: VirtualElement[], node: Node, isSvg: boolean) {
  // Read before any change, as the last old element may be removed or moved. The node found here
  // lies outside the list and stays a valid reference.
  const afterList = getLastNode(oldElements.at(-1)!).nextSibling;

  let start = 0;
  let oldEnd = oldElements.length - 1;
  let end = elements.length - 1;
  for (; start <= oldEnd && start <= end; start++) {
    if (oldElements[start] === elements[start]) continue;
    if (!isSamePlace(oldElements, start, elements, start)) break;
    patch(oldElements[start], elements, start, node, isSvg);
  }
  // The common end is only matched here and is patched at the very end, so that updates still run
  // from first to last.
  while (start <= oldEnd && start <= end) {
    if (oldElements[oldEnd] !== elements[end] && !isSamePlace(oldElements, oldEnd, elements, end)) break;
    oldEnd--;
    end--;
  }
  // From [a, b, c, d] to [a, x, c, d], the loops leave `start`, `oldEnd` and `end` at 1. The
  // reference is then the first node of the old c, which hasn't been patched yet and still owns
  // its nodes.
  const afterMiddle = end + 1 < elements.length ? getFirstNode(oldElements[oldEnd + 1]) : afterList;

  if (start > end) {
    for (let i = start; i <= oldEnd; i++) remove(oldElements[i]);
  } else if (start > oldEnd) {
    insertRun(elements, start, end, node, afterMiddle, isSvg);
  } else if (areEndsSwapped(oldElements, elements, start, oldEnd, end)) {
    // For [a, b, c, d] to [d, b, c, a], the patches leave the nodes in their old order. The first
    // move gives d, a, b, c, and the second one puts a behind c.
    for (let i = start + 1; i < end; i++) patch(oldElements[i], elements, i, node, isSvg);
    patch(oldElements[end], elements, start, node, isSvg);
    patch(oldElements[start], elements, end, node, isSvg);
    moveBefore(elements[start], node, getFirstNode(elements[end]));
    moveBefore(elements[end], node, afterMiddle);
  } else {
    patchMiddle(oldElements, elements, { start, oldEnd, end }, node, afterMiddle, isSvg);
  }

  // The common end has the same length in both lists but may start at different indexes, so two
  // counters run side by side.
  for (let i = end + 1, oldI = oldEnd + 1; i < elements.length; i++, oldI++) {
    if (oldElements[oldI] !== elements[i]) patch(oldElements[oldI], elements, i, node, isSvg);
  }
}

/** Whether only the first and the last element of the range have changed places. This check needs no look-ups. */
function areEndsSwapped(
  oldElements: VirtualElement[],
  elements: VirtualElement[],
  start: number,
  oldEnd: number,
  end: number,
) {
  const [first, last] = [elements[start], elements[end]];
  // Both ranges must have the same length and at least three elements. Elements with an order key
  // are left to `patchMiddle`, which respects it.
  if (end !== oldEnd || end - start < 2 || getOrderKey(first) !== undefined) return false;
  if (getKey(first) === undefined || getKey(first) !== getKey(oldElements[end])) return false;
  if (getKey(last) === undefined || getKey(last) !== getKey(oldElements[start])) return false;
  for (let i = start + 1; i < end; i++) {
    if (oldElements[i] !== elements[i] && !isSamePlace(oldElements, i, elements, i)) return false;
  }
  return true;
}

/** Updates the middle part of a list, in which elements were added, removed and moved at the same time. */
function patchMiddle(
  oldElements: VirtualElement[],
  elements: VirtualElement[],
  { start, oldEnd, end }: { start: number; oldEnd: number; end: number },
  node: Node,
  afterMiddle: Node | null,
  isSvg: boolean,
) {
  const oldIndexes = new Map<ElementKey, number>();
  for (let i = start; i <= oldEnd; i++) oldIndexes.set(getPlaceKey(oldElements, i), i);
  // The range holds `oldEnd - start + 1` elements, so a smaller map means that some keys occurred
  // more than once.
  if (oldIndexes.size <= oldEnd - start) {
    // Two elements had the same key, and the map holds only the last one. The other has to be removed here.
    for (let i = start; i <= oldEnd; i++) {
      if (oldIndexes.get(getPlaceKey(oldElements, i)) !== i) remove(oldElements[i]);
    }
  }

  /** The old index of each element, or -1 for a new one. */
  const sources = new Int32Array(end - start + 1).fill(-1);
  // From [a, b, c, d] to [c, a, x, b], `sources` becomes [2, 0, -1, 1], and only d is left in the
  // map.
  for (let i = start; i <= end; i++) {
    const key = getPlaceKey(elements, i);
    const oldIndex = oldIndexes.get(key);
    if (oldIndex === undefined) continue;
    sources[i - start] = oldIndex;
    // Each old element can be used once. A second new element with the same key finds nothing and
    // is mounted as new.
    oldIndexes.delete(key);
  }

  // The elements that are left in `oldIndexes` are no longer in the list.
  if (oldIndexes.size === oldElements.length) {
    // Reached only if the middle is the whole old list and none of it is reused, so the node can
    // often be emptied in one step.
    removeAll(oldElements, node);
    insertRun(elements, start, end, node, afterMiddle, isSvg);
    return;
  }
  for (const oldIndex of oldIndexes.values()) remove(oldElements[oldIndex]);

  // Elements are mounted and updated from first to last, so that their effects run in this order.
  const runsByEnd = new Map<number, DocumentFragment>();
  // Neighbouring new elements are built as one run, stored under its last index. The runs stay
  // outside the page until the elements around them are in place. Reading past the end of
  // `sources` gives `undefined`, which ends the inner loop.
  for (let i = start; i <= end; i++) {
    const oldIndex = sources[i - start];
    if (oldIndex === -1) {
      const runStart = i;
      while (sources[i + 1 - start] === -1) i++;
      runsByEnd.set(i, buildRun(elements, runStart, i, isSvg));
    } else if (oldElements[oldIndex] !== elements[i]) {
      patch(oldElements[oldIndex], elements, i, node, isSvg);
    }
  }

  // New elements and those with a changed order key can't be fixed. For the sources [2, 0, -1, 1],
  // the run is 0, 1, so a and b stay and only c moves.
  const isFixed = findLongestIncreasingRun(sources, (source, i) => {
    return source !== -1 && !hasOrderChanged(oldElements[source], elements[start + i]);
  });
  let before = afterMiddle;
  // Goes backwards, because each element is placed before its successor, which must already be in
  // its final place. In the example, x is inserted before b, and then c is moved before a.
  for (let i = end; i >= start; i--) {
    const run = runsByEnd.get(i);
    if (run) {
      node.insertBefore(run, before);
      // Skips to the first element of the run, whose first node is the next reference.
      while (sources[i - 1 - start] === -1) i--;
    } else if (!isFixed[i - start] && getLastNode(elements[i]).nextSibling !== before) {
      moveBefore(elements[i], node, before);
    }
    before = getFirstNode(elements[i]);
  }
}

function isSvgParent(node: Node) {
  return node instanceof SVGElement && node.tagName !== 'foreignObject';
}

function checkKeys({ props, children }: TagElement) {
  if (props.vexelFastList) {
    if (children.some((child) => child.type === ElementKind.Fragment)) {
      throw new Error('[Vexel] Fragment can not be child of container with `vexelFastList`');
    }
    if (children.some((child) => isParentElement(child) && child.key === undefined)) {
      logError('Missing `key` in `vexelFastList`');
    }
  }

  // Only the first child decides whether keys are checked, so a list that begins without a key
  // isn't searched for duplicates.
  if (!children.length || getKey(children[0]) === undefined) return;

  const seen = new Set<unknown>();
  // `add` returns the set, so a first occurrence is recorded and filtered out. The keys 1, 2, 1
  // give [1].
  const duplicates = children.map(getKey).filter((key) => key !== undefined && (seen.has(key) || !seen.add(key)));
  if (duplicates.length) {
    logError('[Vexel] Duplicated keys:', duplicates);
    throw new Error('[Vexel] Children keys are not unique');
  }
}
