let x: number | undefined;
let y: number | undefined;

document.addEventListener(
  'mousemove',
  ({ clientX, clientY }) => {
    x = clientX;
    y = clientY;
  },
  { capture: true, passive: true },
);

/**
 * Whether an element has come to the pointer, and not the pointer to the element. That happens when it replaces a
 * button that was pressed. Takes the `mouseenter` event, which comes before the `mousemove` to the same place.
 */
export const isPointerResting = ({ clientX, clientY }: MouseEvent) => clientX === x && clientY === y;
