let isFirstPressTaken = false;

for (const type of ['mousedown', 'click', 'dblclick'] as const) {
  window.addEventListener(
    type,
    (event) => {
      if (!isFirstPressTaken) return;
      if (event.detail > 1) {
        event.preventDefault();
        event.stopImmediatePropagation();
      } else if (type === 'mousedown') {
        isFirstPressTaken = false;
      }
    },
    true,
  );
}

/**
 * Some people double-click everything. Call it when something in front of the page closes: if that was by a press, what
 * lies below must not get the second one.
 */
export function keepSecondPress() {
  isFirstPressTaken = true;
}
