import { queueMutateAfterMeasure } from '../domPhases';
import { NO_PROPS, type Props } from './elements';
import { type EventHandler, updateEventHandler } from './events';

type TagNode = HTMLElement | SVGElement;
type FormElement = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement;
type TextField = HTMLInputElement | HTMLTextAreaElement;
type SelectionState = { selectionStart: number | null; selectionEnd: number | null; isCaretAtEnd: boolean };

const RESERVED_PROPS = new Set([
  'key',
  'ref',
  'vexelFastList',
  'vexelOrderKey',
  'vexelExperimentControlled',
  'children',
]);
const FORM_VALUES = new Set(['value', 'checked', 'defaultValue', 'defaultChecked']);
const RENAMED_PROPERTIES: Record<string, string> = { autoPlay: 'autoplay', autoComplete: 'autocomplete' };
const RENAMED_ATTRIBUTES: Record<string, string> = { htmlFor: 'for' };

const SELECTION_STATE_KEY = '__vexelSelectionState';

/** Props that already contain the handler of a controlled field. */
const controlledProps = new WeakSet<Props>();
const acceptedProps = new WeakMap<Element, Props>();

const keptClasses = new WeakMap<Element, Set<string>>();
const keptStyles = new WeakMap<Element, Record<string, string>>();

/** Adds a class that later renders don't remove. */
export function addKeptClass(element: Element, name: string) {
  toggleKeptClass(element, name, true);
}

export function removeKeptClass(element: Element, name: string) {
  toggleKeptClass(element, name, false);
}

export function toggleKeptClass(element: Element, name: string, force?: boolean) {
  const kept = keptClasses.get(element) ?? new Set();
  for (const part of name.split(' ')) {
    if (!part) continue;
    if (element.classList.toggle(part, force)) kept.add(part);
    else kept.delete(part);
  }

  if (kept.size) keptClasses.set(element, kept);
  else keptClasses.delete(element);
}

/** Sets styles, also custom properties, that later renders don't remove. */
export function setKeptStyles(element: HTMLElement | SVGElement, styles: Record<string, string>) {
  keptStyles.set(element, styles);
  applyStyles(element, styles);
}

/** Whether the tag is that of a field, whose value can also be changed by the user. */
export function isFormTag(tag: string) {
  return tag === 'input' || tag === 'textarea' || tag === 'select';
}

export function updateProps(element: TagNode, tag: string, oldProps: Props, props: Props, isSvg: boolean) {
  if (oldProps !== NO_PROPS) {
    for (const name in oldProps) {
      if (props[name] === undefined && oldProps[name] !== undefined)
        removeProp(element, tag, name, oldProps, props, isSvg);
    }
  }
  for (const name in props) {
    const value = props[name];
    if (value !== undefined && value !== oldProps[name]) applyProp(element, tag, name, oldProps, props, isSvg);
  }
}

function applyProp(element: TagNode, tag: string, name: string, oldProps: Props, props: Props, isSvg: boolean) {
  const value = props[name];
  switch (name) {
    case 'className':
      setClassName(element, value as string, isSvg);
      return;
    case 'style':
      setStyle(element, value as string);
      return;
    case 'dangerouslySetInnerHTML':
      element.innerHTML = (value as { __html: string }).__html;
      return;
  }

  if (name.startsWith('on')) {
    updateEventHandler(element, tag, name, oldProps, props);
  } else if (RESERVED_PROPS.has(name) || (FORM_VALUES.has(name) && isFormTag(tag))) {
    // Skips reserved props, which the renderer uses itself, and the values
    // of fields, which `applyFormValues` sets later.
  } else if (isSvg || isAttribute(name)) {
    element.setAttribute(name, String(value));
  } else {
    (element as unknown as Props)[RENAMED_PROPERTIES[name] ?? name] = value;
  }
}

function removeProp(element: TagNode, tag: string, name: string, oldProps: Props, props: Props, isSvg: boolean) {
  switch (name) {
    case 'className':
      setClassName(element, '', isSvg);
      return;
    case 'style':
      setStyle(element, '');
      return;
    case 'dangerouslySetInnerHTML':
      element.innerHTML = '';
      return;
    case 'value':
      (element as HTMLInputElement).value = '';
      return;
  }

  if (name.startsWith('on')) {
    updateEventHandler(element, tag, name, oldProps, props);
  } else if (!RESERVED_PROPS.has(name)) {
    // Removing the attribute doesn't reset some properties, such as `checked` and `muted`.
    const properties = element as unknown as Props;
    if (!isSvg && typeof properties[name] === 'boolean') properties[name] = false;
    element.removeAttribute(RENAMED_ATTRIBUTES[name] ?? name);
  }
}

export function isAttribute(name: string) {
  return name.startsWith('data-') || name.startsWith('aria-') || name === 'dir' || name === 'role' || name === 'form';
}

/**
 * Applies `value` and `checked` after all other props and the children, since they depend on
 * these: a number on its limits, a choice on its options. It applies only changed values, so that
 * other renders don't undo what the user types.
 */
export function applyFormValues(element: FormElement, oldProps: Props, newProps: Props) {
  if (newProps.vexelExperimentControlled) acceptedProps.set(element, newProps);
  // The option with this value may only have been added now.
  const hasNewValue = newProps.value !== oldProps.value || element instanceof HTMLSelectElement;
  if (newProps.value !== undefined && hasNewValue) applyValue(element, newProps.value);
  if (newProps.checked !== undefined && newProps.checked !== oldProps.checked) {
    (element as HTMLInputElement).checked = Boolean(newProps.checked);
  }
}

export function applyDefaultFormValues(element: FormElement, props: Props) {
  if (props.defaultValue !== undefined) applyValue(element, props.defaultValue);
  if (props.defaultChecked !== undefined) (element as HTMLInputElement).checked = Boolean(props.defaultChecked);
}

function applyValue(element: FormElement, value: unknown) {
  const text = String(value);
  if (element.value === text) return;

  element.value = text;
  const storedState = element.dataset[SELECTION_STATE_KEY];
  if (storedState) {
    delete element.dataset[SELECTION_STATE_KEY];
    restoreSelection(element as TextField, JSON.parse(storedState) as SelectionState);
  }
}

/**
 * Makes a field show only what its owner accepts. After the owner's handlers have run and their changes are rendered,
 * the field gets the value of its props again, with the caret where the user had it.
 */
export function controlFormProps(props: Props): Props {
  const { vexelExperimentControlled, onInput, onChange, value, checked } = props;
  const isControlled = vexelExperimentControlled && !controlledProps.has(props);
  if (!isControlled || (value === undefined && checked === undefined)) return props;

  function handleInput(event: Event) {
    (onInput as EventHandler | undefined)?.(event);
    (onChange as EventHandler | undefined)?.(event);

    const field = event.currentTarget as HTMLInputElement;
    if (value !== undefined) field.dataset[SELECTION_STATE_KEY] = JSON.stringify(readSelection(field));
    // Waits for the render: if the next key comes before it, the field still has to contain the text of this one.
    queueMutateAfterMeasure(() => showAcceptedValue(field));
  }

  const newProps = { ...props, onInput: handleInput, onChange: undefined };
  controlledProps.add(newProps);
  return newProps;
}

function showAcceptedValue(field: HTMLInputElement) {
  const { value, checked } = acceptedProps.get(field)!;
  if (checked !== undefined) field.checked = Boolean(checked);
  if (value !== undefined) applyValue(field, value);
  delete field.dataset[SELECTION_STATE_KEY];
}

function readSelection({ selectionStart, selectionEnd, value }: TextField): SelectionState {
  return {
    selectionStart,
    selectionEnd,
    isCaretAtEnd: selectionStart === selectionEnd && selectionEnd === value.length,
  };
}

function restoreSelection(field: TextField, { selectionStart, selectionEnd, isCaretAtEnd }: SelectionState) {
  // Fields for numbers, e-mails and the like have no selection to set.
  if (selectionStart === null) return;

  const { length } = field.value;
  field.setSelectionRange(isCaretAtEnd ? length : selectionStart, isCaretAtEnd ? length : selectionEnd);
}

function setClassName(element: Element, value: string, isSvg: boolean) {
  const kept = keptClasses.get(element);
  const className = kept ? [...kept, value].join(' ').trim() : value;
  if (isSvg) element.setAttribute('class', className);
  else element.className = className;
}

function setStyle(element: HTMLElement | SVGElement, value: string) {
  element.style.cssText = value;
  const kept = keptStyles.get(element);
  if (kept) applyStyles(element, kept);
}

function applyStyles({ style }: HTMLElement | SVGElement, styles: Record<string, string>) {
  for (const [name, value] of Object.entries(styles)) {
    if (name.startsWith('--')) style.setProperty(name, value);
    else (style as unknown as Record<string, string>)[name] = value;
  }
}
