/*
 * Carries the props of an element over to the DOM. `applyInitialProps` and `updateProps` hand each
 * prop that differs to `applyProp` or `removeProp`, which choose between class, handler, style,
 * markup, attribute and property. Values of form fields are left out there and need a later call
 * of `applyDefaultFormValues` or `applyFormValues`. Kept classes and styles are stored per
 * element, and `setClassName` and `setStyle` add them again after each rewrite. For controlled
 * fields, `controlFormProps` swaps the handlers and leaves the selection in the element's dataset,
 * where `applyValue` picks it up.
 */
import type { Props } from './elements';
import { type EventHandler, updateEventHandler } from './events';

type PropertyBag = Record<string, unknown>;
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
/**
 * These are written as attributes. `form`, for one, is a read-only property of fields, and
 * assigning to it would throw.
 */
const ATTRIBUTE_PROPS = new Set(['dir', 'role', 'form']);
const RENAMED_PROPERTIES: Record<string, string> = { autoPlay: 'autoplay', autoComplete: 'autocomplete' };
/**
 * Needed for removal only: props are set through the property `htmlFor`, but removed through the
 * attribute `for`.
 */
const RENAMED_ATTRIBUTES: Record<string, string> = { htmlFor: 'for' };
const FORM_TAGS = new Set(['INPUT', 'TEXTAREA', 'SELECT']);

const SELECTION_STATE_KEY = '__vexelSelectionState';

/**
 * Weak keys let an element that is gone be collected together with its entry.
 */
const keptClasses = new WeakMap<Element, Set<string>>();
const keptStyles = new WeakMap<Element, Record<string, string>>();

/** Adds a class that later renders leave in place. */
export function addKeptClass(element: Element, name: string) {
  toggleKeptClass(element, name, true);
}

export function removeKeptClass(element: Element, name: string) {
  toggleKeptClass(element, name, false);
}

export function toggleKeptClass(element: Element, name: string, force?: boolean) {
  const kept = keptClasses.get(element) ?? new Set();
  for (const part of name.split(' ')) {
    // Double or outer spaces give empty parts, for which `classList.toggle` throws.
    if (!part) continue;
    // `toggle` returns whether the class is present afterwards, so the kept set follows the DOM
    // also when `force` is undefined.
    if (element.classList.toggle(part, force)) kept.add(part);
    else kept.delete(part);
  }

  if (kept.size) keptClasses.set(element, kept);
  else keptClasses.delete(element);
}

/** Sets styles, among them custom properties, that later renders leave in place. */
export function setKeptStyles(element: HTMLElement | SVGElement, styles: Record<string, string>) {
  // The new record replaces the former one as a whole: styles that it lacks are not put back by
  // the next `setStyle`.
  keptStyles.set(element, styles);
  applyStyles(element, styles);
}

export function isFormElement(element: Element): element is FormElement {
  return FORM_TAGS.has(element.tagName);
}

export function applyInitialProps(element: HTMLElement | SVGElement, props: Props, isSvg: boolean) {
  for (const name in props) {
    const value = props[name];
    if (value !== undefined) applyProp(element, name, undefined, value, isSvg);
  }
}

/**
 * A prop that is undefined counts as absent. Values are compared by identity, so a new `{ __html
 * }` object sets the markup again even when its text is equal.
 */
export function updateProps(element: HTMLElement | SVGElement, oldProps: Props, newProps: Props, isSvg: boolean) {
  for (const name in oldProps) {
    if (oldProps[name] !== undefined && newProps[name] === undefined) removeProp(element, name, oldProps[name], isSvg);
  }
  for (const name in newProps) {
    const value = newProps[name];
    if (value !== undefined && value !== oldProps[name]) applyProp(element, name, oldProps[name], value, isSvg);
  }
}

function applyProp(element: HTMLElement | SVGElement, name: string, oldValue: unknown, value: unknown, isSvg: boolean) {
  if (name === 'className') {
    setClassName(element, value as string, isSvg);
  } else if (name.startsWith('on')) {
    updateEventHandler(element, name, oldValue as EventHandler | undefined, value as EventHandler);
  } else if (name === 'style') {
    setStyle(element, value as string);
  } else if (name === 'dangerouslySetInnerHTML') {
    element.innerHTML = (value as { __html: string }).__html;
  } else if (RESERVED_PROPS.has(name) || isFormValue(element, name)) {
    // Reserved props are for the renderer, values are applied last.
  } else if (isSvg || ATTRIBUTE_PROPS.has(name) || name.startsWith('data-') || name.startsWith('aria-')) {
    // False is written out as the text `false`, as ARIA states need it; it does not remove the
    // attribute.
    element.setAttribute(name, String(value));
  } else {
    // Properties take the value with its type, so `disabled={false}` really enables a button,
    // which an attribute of any text would not.
    (element as unknown as PropertyBag)[RENAMED_PROPERTIES[name] ?? name] = value;
  }
}

function removeProp(element: HTMLElement | SVGElement, name: string, oldValue: unknown, isSvg: boolean) {
  if (name === 'className') {
    setClassName(element, '', isSvg);
  } else if (name.startsWith('on')) {
    updateEventHandler(element, name, oldValue as EventHandler, undefined);
  } else if (name === 'style') {
    setStyle(element, '');
  } else if (name === 'dangerouslySetInnerHTML') {
    element.innerHTML = '';
  } else if (name === 'value') {
    (element as HTMLInputElement).value = '';
  } else if (!RESERVED_PROPS.has(name)) {
    // Some states, like `checked` and `muted`, do not follow their attribute.
    const properties = element as unknown as PropertyBag;
    if (!isSvg && typeof properties[name] === 'boolean') properties[name] = false;
    // For text properties such as `title`, taking the attribute away is enough to empty the
    // property.
    element.removeAttribute(RENAMED_ATTRIBUTES[name] ?? name);
  }
}

/**
 * A field's value depends on its other props, and a choice on its options: it is applied after all of them, and only
 * when it has changed, so that a render for another reason does not undo what the user types.
 */
export function applyFormValues(element: FormElement, oldProps: Props, newProps: Props) {
  if (newProps.value !== undefined && newProps.value !== oldProps.value) applyValue(element, newProps.value);
  if (newProps.checked !== undefined && newProps.checked !== oldProps.checked) {
    (element as HTMLInputElement).checked = Boolean(newProps.checked);
  }
}

/**
 * There are no old props to compare with, so this belongs to the creation of the element. A later
 * call would overwrite what the user has entered.
 */
export function applyDefaultFormValues(element: FormElement, props: Props) {
  if (props.defaultValue !== undefined) applyValue(element, props.defaultValue);
  if (props.defaultChecked !== undefined) (element as HTMLInputElement).checked = Boolean(props.defaultChecked);
}

function applyValue(element: FormElement, value: unknown) {
  // Fields hold text: a prop of 5 equals a field that shows `5`, and nothing is written.
  const text = String(value);
  if (element.value === text) return;

  element.value = text;
  const storedState = element.dataset[SELECTION_STATE_KEY];
  if (storedState) {
    // The state serves one change of value. If it stayed, a later change would move the caret to
    // an outdated place.
    delete element.dataset[SELECTION_STATE_KEY];
    restoreSelection(element as TextField, JSON.parse(storedState) as SelectionState);
  }
}

/**
 * Lets a field show only what its owner accepts: after the owner's handlers have run, the field goes back to the value
 * or the check mark of its props. The next render brings the new value, and the caret to where the user had it.
 */
export function controlFormProps(props: Props): Props {
  const { vexelExperimentControlled, onInput, onChange, value, checked } = props;
  if (!vexelExperimentControlled || (value === undefined && checked === undefined)) return props;

  // `value` and `checked` are those of the render that made this handler. With a value of `ab`,
  // typing `c` shows the owner `abc`, then the field returns to `ab` and the caret state is
  // stored. When the render with `abc` comes, `applyValue` puts the caret behind the `c`.
  function handleInput(event: Event) {
    (onInput as EventHandler | undefined)?.(event);
    (onChange as EventHandler | undefined)?.(event);

    const field = event.currentTarget as HTMLInputElement;
    if (value !== undefined && value !== field.value) {
      // Has to be read before the value is set, which moves the caret.
      const state = readSelection(field);
      field.value = String(value);
      restoreSelection(field, state);
      field.dataset[SELECTION_STATE_KEY] = JSON.stringify(state);
    }
    if (checked !== undefined) field.checked = Boolean(checked);
  }

  // `handleInput` already calls `onChange`, so leaving that prop in would run it twice. Clearing
  // the flag keeps these props from being wrapped again.
  return { ...props, vexelExperimentControlled: undefined, onInput: handleInput, onChange: undefined };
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
  // A caret at the end stays there when the owner reformats the text: after typing `1234`, a new
  // value of `123 4` puts it at 5, not at 4.
  field.setSelectionRange(isCaretAtEnd ? length : selectionStart, isCaretAtEnd ? length : selectionEnd);
}

function setClassName(element: Element, value: string, isSvg: boolean) {
  const kept = keptClasses.get(element);
  // Kept classes come first: `open` and a value of `menu` give `open menu`. With an empty value,
  // `trim` removes the space left over.
  const className = kept ? [...kept, value].join(' ').trim() : value;
  // On SVG elements `className` is an object and not a string, so the attribute is set instead.
  if (isSvg) element.setAttribute('class', className);
  else element.className = className;
}

function setStyle(element: HTMLElement | SVGElement, value: string) {
  // Replaces all inline styles, the kept ones included. They are applied again afterwards and so
  // win over the same style in the prop.
  element.style.cssText = value;
  const kept = keptStyles.get(element);
  if (kept) applyStyles(element, kept);
}

function applyStyles({ style }: HTMLElement | SVGElement, styles: Record<string, string>) {
  for (const [name, value] of Object.entries(styles)) {
    // Custom properties can be set only through `setProperty`, while names like `backgroundColor`
    // work only by assignment.
    if (name.startsWith('--')) style.setProperty(name, value);
    else (style as unknown as Record<string, string>)[name] = value;
  }
}

/**
 * On other elements, such as an `option`, `value` is a plain property and is applied with the
 * rest.
 */
function isFormValue(element: Element, name: string) {
  return (
    (name === 'value' || name === 'checked' || name === 'defaultValue' || name === 'defaultChecked') &&
    isFormElement(element)
  );
}
