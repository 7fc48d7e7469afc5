let isDown = false;

for (const type of ['keydown', 'keyup'] as const) {
  document.addEventListener(
    type,
    ({ key }) => {
      isDown = type === 'keydown' && key === 'Tab';
    },
    true,
  );
}

/** Whether it is this key that moves the focus. */
export function isTabKeyDown() {
  return isDown;
}
