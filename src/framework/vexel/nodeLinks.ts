// What the nodes of the page know of the elements that they show.
import { ElementKind, isSoleText, NO_PROPS, type Props, type TagElement, type VirtualElement } from './elements';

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

export function linkNode(element: VirtualElement, node: LinkedNode) {
  (element as { target: Node }).target = node;
  if (element.type !== ElementKind.Tag) return;

  const { props, children } = element;
  if (props !== NO_PROPS || node.vexelProps) node.vexelProps = props;
  if (isSoleText(children) || !children.every(hasOneNode)) return;

  let childNode = node.firstChild;
  for (const child of children) {
    linkNode(child, childNode!);
    childNode = childNode!.nextSibling;
  }
}

function hasOneNode(element: VirtualElement) {
  return element.type <= ElementKind.Tag;
}
