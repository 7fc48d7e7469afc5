// What the nodes of the page know of the elements that they show.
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
  /** Props with the node's delegated handlers. */
  vexelProps?: Props;
  /** On a clone below which not every node is linked to its element yet. */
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

/** Links the nodes below a clone that have not been touched yet. */
export function completeClone(node: LinkedNode) {
  const element = node.vexelClone;
  if (!element) return;

  node.vexelClone = undefined;
  linkNode(element, node);
}

/** Returns the element, or a copy of it where that is shown by another node as well. */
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
