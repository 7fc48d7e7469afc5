// Most components give the same kind of nodes each time. Such nodes are cloned at once instead of being made one by one.
// Of a clone, only the nodes that differ are touched, now and when it changes. The others are looked up as soon as an
// event or a greater change concerns them, which for most rows of a long list is never.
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

/** What the renderer does where nodes have to be made, moved or removed. */
export type CloneRenderer = {
  mountChildren: (element: TagElement, node: HTMLElement) => void;
  patchChildren: (oldElement: TagElement, element: TagElement, node: HTMLElement) => void;
  patchTag: (oldElement: TagElement, element: TagElement, isSvg: boolean) => void;
  setRef: (ref: unknown, node: HTMLElement) => void;
};

let hasMetRef = false;

/** The renderer reports every ref that it sets. */
export function noteRef() {
  hasMetRef = true;
}

// Their nodes hold more than a clone takes along, or load something as soon as they exist.
const UNCLONED_TAGS = new Set(['svg', 'iframe', 'video', 'audio', 'img', 'canvas', 'object', 'embed']);

export function canCloneTag(tag: string) {
  return !UNCLONED_TAGS.has(tag) && !isFormTag(tag);
}

/** Copies the element as far as a clone of its node will show it. The copy's target is the node to clone. */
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

/** Returns false when the node is no clone, or one whose nodes have all been looked up. */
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
  // Who holds a node may change its content, and then nothing can be looked up by position any more.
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
  // Fields, drawings and media stand in a clone, but have been made one by one and have rules of their own.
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

/** Content that is not the same each time is no use in the template: removing it from a clone takes longer than adding it. */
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

/** Whether the nodes that show one element show the other as well. */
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

/** Delegated handlers do not count: they are found in the element's props when an event comes. */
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
