// Most components give the same kind of nodes each time. From the second time on they are cloned at once instead of being
// made one by one, and only what differs is set.
import { isAttribute, isFormTag, updateProps } from './domProps';
import { ElementKind, type Props, type TagElement, type VirtualElement } from './elements';

export type NodeTemplate = {
  tag: string;
  /** Those that a clone takes along. */
  props: Props;
  node: Node;
  text: string;
  /** Absent when the children are to be mounted one by one. */
  children: NodeTemplate[] | undefined;
};

/** Called for each tag when its props are set: mounts the children, unless the clone has brought them along. */
type FinishTag = (element: TagElement, node: HTMLElement, hasChildren: boolean) => void;

const TEXT_TAG = '#text';
// Their nodes hold more than a clone takes along, or load something as soon as they exist.
const UNCLONED_TAGS = new Set(['svg', 'iframe', 'video', 'audio', 'img', 'canvas', 'object', 'embed']);

export function canCloneTag(tag: string) {
  return !UNCLONED_TAGS.has(tag) && !isFormTag(tag);
}

export function createNodeTemplate(element: TagElement): NodeTemplate {
  const props: Props = {};
  for (const name in element.props) {
    const value = element.props[name];
    if (value !== undefined && (name === 'className' || isAttribute(name))) props[name] = value;
  }

  const node = document.createElement(element.tag);
  updateProps(node, element.tag, {}, props, false);
  const children = element.children.every(canCloneElement) ? element.children.map(createChildTemplate) : undefined;
  if (children) node.append(...children.map((child) => child.node));

  return { tag: element.tag, props, node, text: '', children };
}

function createChildTemplate(element: VirtualElement): NodeTemplate {
  if (element.type === ElementKind.Tag) return createNodeTemplate(element);

  const text = element.type === ElementKind.Text ? element.value : '';
  return { tag: TEXT_TAG, props: {}, node: document.createTextNode(text), text, children: undefined };
}

function canCloneElement(element: VirtualElement) {
  return element.type < ElementKind.Tag || (element.type === ElementKind.Tag && canCloneTag(element.tag));
}

/** Fills a clone of the template's node with what the element has of its own. */
export function fillClone(element: TagElement, node: HTMLElement, template: NodeTemplate, finishTag: FinishTag) {
  element.target = node;
  updateProps(node, element.tag, template.props, element.props, false);

  const { children } = element;
  if (template.children && !matchChildren(children, template.children)) {
    // The component is not as regular as it seemed.
    template.children = undefined;
    template.node.textContent = '';
    node.textContent = '';
  }

  if (template.children) {
    let childNode = node.firstChild;
    for (let i = 0; i < children.length; i++) {
      const child = children[i];
      const childTemplate = template.children[i];
      if (child.type === ElementKind.Tag) {
        fillClone(child, childNode as HTMLElement, childTemplate, finishTag);
      } else {
        const text = child.type === ElementKind.Text ? child.value : '';
        if (text !== childTemplate.text) childNode!.nodeValue = text;
        (child as { target?: Node }).target = childNode!;
      }
      childNode = childNode!.nextSibling;
    }
  }
  finishTag(element, node, template.children !== undefined);
}

function matchChildren(children: VirtualElement[], templates: NodeTemplate[]) {
  if (children.length !== templates.length) return false;

  for (let i = 0; i < children.length; i++) {
    const child = children[i];
    const { tag } = templates[i];
    if (child.type === ElementKind.Tag ? child.tag !== tag : child.type > ElementKind.Tag || tag !== TEXT_TAG)
      return false;
  }
  return true;
}
