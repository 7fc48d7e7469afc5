const PREFIX = 'zestly-chart--';

/** How many labels each key moves along the chart. The step may lead outside of the labels, so callers limit it. */
export const KEY_STEPS: Record<string, number> = {
  ArrowLeft: -1,
  ArrowDown: -1,
  ArrowRight: 1,
  ArrowUp: 1,
  Home: Number.NEGATIVE_INFINITY,
  End: Number.POSITIVE_INFINITY,
};

type StateClass =
  'hidden' | 'shown' | 'checked' | 'inactive' | 'loading' | 'transparent' | 'shake' | 'zoomed-in' | 'animating';

export function addElement<Tag extends keyof HTMLElementTagNameMap>(
  parent: HTMLElement,
  tag: Tag,
  className: string,
  text = '',
) {
  const element = document.createElement(tag);
  element.className = PREFIX + className;
  element.textContent = text;
  return parent.appendChild(element);
}

export function toggleState(element: Element, state: StateClass, isOn: boolean) {
  element.classList.toggle(`${PREFIX}state-${state}`, isOn);
}

/** Sets the text only if it differs, since even the same text would cost a layout. */
export function setText(element: HTMLElement, text: string) {
  if (element.textContent !== text) element.textContent = text;
}

/** Calls `onMove` with the distance from where the pointer was pressed, until it is released anywhere on the page. */
export function followDrags(
  element: HTMLElement,
  cursor: 'grabbing' | 'ew-resize',
  onStart: () => (distance: number) => void,
) {
  element.addEventListener('pointerdown', ({ button, clientX, pointerId }) => {
    if (button) return;

    const onMove = onStart();
    const end = new AbortController();
    const cursorClass = `${PREFIX}cursor-${cursor}`;
    document.body.classList.add(cursorClass);
    const listen = (type: 'pointermove' | 'pointerup' | 'pointercancel', listener: (event: PointerEvent) => void) => {
      const handle = (event: PointerEvent) => event.pointerId === pointerId && listener(event);
      document.addEventListener(type, handle, { signal: end.signal });
    };
    const stop = () => {
      end.abort();
      document.body.classList.remove(cursorClass);
    };
    listen('pointermove', (event) => onMove(event.clientX - clientX));
    listen('pointerup', stop);
    listen('pointercancel', stop);
  });
}
