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

/** Whether the Tab key is down, so a change of the focus comes from it. */
export function isTabKeyDown() {
  return isDown;
}
