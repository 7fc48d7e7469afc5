// Most components render the same kinds of nodes each time. Such nodes are cloned from a template in place of being
// made one by one, and only the nodes that differ are touched, now and at each update. The other nodes are linked to
// their elements as soon as an event or a larger change needs them, which never happens in most rows of a long list.
import { isAttribute, isFormTag, updateProps } from './domProps';
import { takePlace } from './elementPlaces';
import {
  ElementKind,
  hasElementChanged,
  isSoleText,
  NO_PROPS,
  type Props,
  type TagElement,
  type VirtualElement,
} from './elements';
import { isDelegatedHandler } from './events';
import { completeClone, isIncompleteClone, linkNode, markIncompleteClone } from './nodeLinks';

/** Functions of the renderer that make, move or remove nodes. */
export type CloneRenderer = {
  mountChildren: (element: TagElement, node: HTMLElement) => void;
  patchChildren: (oldElement: TagElement, element: TagElement, node: HTMLElement) => void;
  patchTag: (oldElement: TagElement, element: TagElement, isSvg: boolean) => void;
  setRef: (ref: unknown, node: HTMLElement) => void;
};

let hasMetRef = false;

/** The renderer calls this for every ref that it sets. */
export function noteRef() {
  hasMetRef = true;
}

// A clone lacks a part of what these nodes hold, or they start to load something as soon as they exist.
const UNCLONED_TAGS = new Set(['svg', 'iframe', 'video', 'audio', 'img', 'canvas', 'object', 'embed']);

export function canCloneTag(tag: string) {
  return !UNCLONED_TAGS.has(tag) && !isFormTag(tag);
}

/** Copies the part of the element that a clone of its node shows. The `target` of the copy is the node to clone. */
export function createTemplate({ tag, props, children }: TagElement): TagElement {
  const clonedProps: Props = {};
  for (const name in props) {
    if (props[name] !== undefined && (name === 'className' || name === 'style' || isAttribute(name))) {
      clonedProps[name] = props[name];
    }
  }

  const node = document.createElement(tag);
  updateProps(node, tag, NO_PROPS, clonedProps, false);
  const copies = children.every(canClone) ? children.map(copyChild) : [];
  node.append(...copies.map((child) => child.target!));
  return { type: ElementKind.Tag, tag, key: undefined, props: clonedProps, children: copies, target: node };
}

function canClone(element: VirtualElement) {
  return element.type < ElementKind.Tag || (element.type === ElementKind.Tag && canCloneTag(element.tag));
}

function copyChild(element: VirtualElement) {
  if (element.type === ElementKind.Tag) return createTemplate(element);

  const value = getText(element);
  return { type: ElementKind.Text as const, value, target: document.createTextNode(value) };
}

export function cloneTemplate(template: TagElement, element: TagElement, renderer: CloneRenderer) {
  const node = template.target!.cloneNode(true) as HTMLElement;
  markIncompleteClone(node, element);
  updateClone(node, template, element, renderer, true);
  return node;
}

/** Returns false when the node is no clone, or when all nodes of the clone are linked to their elements already. */
export function patchClone(node: Node, oldElement: TagElement, element: TagElement, renderer: CloneRenderer) {
  if (!isIncompleteClone(node)) return false;

  markIncompleteClone(node, element);
  updateClone(node as HTMLElement, oldElement, element, renderer, false);
  return true;
}

function updateClone(
  node: HTMLElement,
  shown: TagElement,
  element: TagElement,
  renderer: CloneRenderer,
  isTemplate: boolean,
) {
  const hadMetRef = hasMetRef;
  hasMetRef = false;
  updateNode(node, shown, element, renderer, isTemplate);
  // Code that holds a node by a ref may change its children. After that, nodes could not be found by their position.
  if (hasMetRef) completeClone(node);
  hasMetRef = hadMetRef;
}

function updateNode(
  node: HTMLElement,
  shown: TagElement,
  element: TagElement,
  renderer: CloneRenderer,
  isTemplate: boolean,
) {
  const { tag, props, children } = element;
  // Fields, drawings and media inside a clone were made one by one, so the renderer updates them in its usual way.
  if (!canCloneTag(tag)) {
    renderer.patchTag(linkNode(shown, node), element, tag === 'svg');
    return;
  }

  element.target = node;
  if (!arePropsShown(tag, shown.props, props)) updateProps(node, tag, shown.props, props, false);

  const shownChildren = shown.children;
  if (isSoleText(shownChildren) && isSoleText(children)) {
    if (shownChildren[0].value !== children[0].value) {
      if (isTemplate) {
        node.textContent = children[0].value;
        emptyTemplate(shown);
      } else {
        node.firstChild!.nodeValue = children[0].value;
      }
    }
  } else if (!shownChildren.length) {
    if (children.length) renderer.mountChildren(element, node);
  } else if (areSameKinds(shownChildren, children)) {
    updateChildNodes(node, shownChildren, children, renderer, isTemplate);
  } else {
    if (isTemplate) {
      node.textContent = '';
      renderer.mountChildren(element, node);
      emptyTemplate(shown);
    } else {
      renderer.patchChildren(linkNode(shown, node), element, node);
    }
  }

  if (props.ref) renderer.setRef(props.ref, node);
}

function updateChildNodes(
  node: HTMLElement,
  shownChildren: VirtualElement[],
  children: VirtualElement[],
  renderer: CloneRenderer,
  isTemplate: boolean,
) {
  let childNode: Node | null = null;
  let position = -1;
  for (let i = 0; i < children.length; i++) {
    const shown = shownChildren[i];
    const child = children[i];
    if (isShown(shown, child)) continue;

    for (; position < i; position++) childNode = childNode ? childNode.nextSibling : node.firstChild;
    if (child.type === ElementKind.Tag) {
      const placedChild = takePlace(children, i, shown) as TagElement;
      updateNode(childNode as HTMLElement, shown as TagElement, placedChild, renderer, isTemplate);
    } else {
      childNode!.nodeValue = getText(child);
    }
  }
}

/**
 * Removes content that differs between the component's outputs from the template: removing it from each clone would
 * take longer than adding it.
 */
function emptyTemplate(template: TagElement) {
  template.children = [];
  template.target!.textContent = '';
}

function areSameKinds(shownChildren: VirtualElement[], children: VirtualElement[]) {
  if (shownChildren.length !== children.length) return false;

  for (let i = 0; i < children.length; i++) {
    const child = children[i];
    if (child.type > ElementKind.Tag) return false;
    if (child.type === ElementKind.Tag || shownChildren[i].type >= ElementKind.Tag) {
      if (hasElementChanged(shownChildren[i], child)) return false;
    }
  }
  return true;
}

/** Whether both elements would produce the same nodes. */
function isShown(shown: VirtualElement, element: VirtualElement): boolean {
  if (shown === element) return true;
  if (element.type !== ElementKind.Tag) return getText(shown) === getText(element);

  const { tag, props, children } = element;
  const shownChildren = (shown as TagElement).children;
  if (!arePropsShown(tag, (shown as TagElement).props, props) || !areSameKinds(shownChildren, children)) return false;
  for (let i = 0; i < children.length; i++) {
    if (!isShown(shownChildren[i], children[i])) return false;
  }
  return true;
}

/** Ignores delegated handlers: an event finds them in the props of the element. */
function arePropsShown(tag: string, shownProps: Props, props: Props) {
  if (shownProps === props) return true;

  for (const name in props) {
    if (props[name] !== shownProps[name] && !isDelegatedHandler(tag, name)) return false;
  }
  for (const name in shownProps) {
    if (props[name] === undefined && shownProps[name] !== undefined && !isDelegatedHandler(tag, name)) return false;
  }
  return true;
}

function getText(element: VirtualElement) {
  return element.type === ElementKind.Text ? element.value : '';
}
