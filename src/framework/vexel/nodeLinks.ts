// Links from the nodes of the page to the elements that they show.
import {
  copyElement,
  ElementKind,
  type EmptyElement,
  isSoleText,
  NO_PROPS,
  type Props,
  type TagElement,
  type TextElement,
  type VirtualElement,
} from './elements';

type NodeElement = EmptyElement | TextElement | TagElement;

type LinkedNode = Node & {
  /** The props that contain the node's delegated handlers. */
  vexelProps?: Props;
  /** Set on a clone while some nodes inside are not linked to their elements. */
  vexelClone?: TagElement;
};

export function getHandlerProps(node: LinkedNode) {
  return node.vexelProps;
}

export function setHandlerProps(node: LinkedNode, props: Props) {
  node.vexelProps = props;
}

export function isIncompleteClone(node: LinkedNode) {
  return node.vexelClone !== undefined;
}

export function markIncompleteClone(node: LinkedNode, element: TagElement) {
  node.vexelClone = element;
}

/** Links all nodes inside a clone to their elements. */
export function completeClone(node: LinkedNode) {
  const element = node.vexelClone;
  if (!element) return;

  node.vexelClone = undefined;
  linkNode(element, node);
}

/** Links the element to the node and returns it. An element that another node shows already is copied first. */
export function linkNode<Element extends NodeElement>(element: Element, node: LinkedNode): Element {
  if (element.target && element.target !== node) return linkNode(copyElement(element) as Element, node);

  (element as { target: Node }).target = node;
  if (element.type !== ElementKind.Tag) return element;

  const { props, children } = element;
  if (props !== NO_PROPS || node.vexelProps) node.vexelProps = props;
  if (isSoleText(children) || !children.every(hasOneNode)) return element;

  let childNode = node.firstChild;
  for (let i = 0; i < children.length; i++) {
    const child = children[i];
    const linkedChild = linkNode(child, childNode!);
    if (linkedChild !== child) children[i] = linkedChild;
    childNode = childNode!.nextSibling;
  }
  return element;
}

function hasOneNode(element: VirtualElement): element is NodeElement {
  return element.type <= ElementKind.Tag;
}
