// Where elements stand: among their siblings and in the page.
import { MountState } from './componentInstance';
import { copyElement, ElementKind, isParentElement, isSoleText, type VirtualElement } from './elements';

/**
 * Returns the element at the index, which is about to replace `oldElement`. An element knows only one place in the
 * page, so an element that is already shown elsewhere is replaced by a copy.
 */
export function takePlace(elements: VirtualElement[], index: number, oldElement?: VirtualElement) {
  const element = elements[index];
  const shown = getShown(element);
  if (!shown || (oldElement && shown === getShown(oldElement))) return element;

  elements[index] = copyElement(element);
  return elements[index];
}

/** The node or the instance that shows the element, if it is known. */
function getShown(element: VirtualElement): object | undefined {
  switch (element.type) {
    case ElementKind.Component: {
      const { componentInstance } = element;
      return componentInstance?.mountState === MountState.Mounted ? componentInstance : undefined;
    }
    case ElementKind.Fragment:
      return getShown(element.children[0]);
    default:
      return element.target;
  }
}

export function isSamePlace(
  oldElements: VirtualElement[],
  oldIndex: number,
  elements: VirtualElement[],
  index: number,
) {
  const oldKey = getKey(oldElements[oldIndex]);
  return oldKey === getKey(elements[index]) && (oldKey !== undefined || oldIndex === index);
}

export function getPlaceKey(elements: VirtualElement[], index: number) {
  return getKey(elements[index]) ?? `__indexKey#${index}`;
}

export function getKey(element: VirtualElement) {
  return isParentElement(element) ? element.key : undefined;
}

export function hasOrderChanged(oldElement: VirtualElement, element: VirtualElement) {
  const orderKey = getOrderKey(element);
  return orderKey !== undefined && orderKey !== getOrderKey(oldElement);
}

export function getOrderKey(element: VirtualElement) {
  return element.type === ElementKind.Tag || element.type === ElementKind.Component
    ? element.props.vexelOrderKey
    : undefined;
}

export function moveBefore(element: VirtualElement, parent: Node, before: Node | null) {
  if (element.type === ElementKind.Component || element.type === ElementKind.Fragment) {
    for (const child of getOutput(element)) moveBefore(child, parent, before);
  } else {
    parent.insertBefore(element.target!, before);
  }
}

export function getOutput(element: Extract<VirtualElement, { type: ElementKind.Component | ElementKind.Fragment }>) {
  return element.type === ElementKind.Component ? element.componentInstance!.children : element.children;
}

export function getFirstNode(element: VirtualElement): Node {
  return element.type === ElementKind.Component || element.type === ElementKind.Fragment
    ? getFirstNode(getOutput(element)[0])
    : element.target!;
}

export function getLastNode(element: VirtualElement): Node {
  return element.type === ElementKind.Component || element.type === ElementKind.Fragment
    ? getLastNode(getOutput(element).at(-1)!)
    : element.target!;
}

/** Finds the text node of an element that was shown as the only text of its parent. */
export function resolveSoleText(elements: VirtualElement[], node: Node) {
  if (isSoleText(elements)) elements[0].target ??= node.firstChild as Text;
}
