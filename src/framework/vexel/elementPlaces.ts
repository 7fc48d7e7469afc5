// Where elements stand: among their siblings and in the page.
import { ElementKind, isParentElement, isSoleText, type VirtualElement } from './elements';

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

/** The only text of a node was set without a look at its text node. */
export function resolveSoleText(elements: VirtualElement[], node: Node) {
  if (isSoleText(elements)) elements[0].target ??= node.firstChild as Text;
}
