import { PLATFORM_IS_ANDROID, PLATFORM_IS_IOS, queueMutateTask, useMountEffect } from '../../../framework';

const CLASS_NAME = 'keyboard-visible';

/** Phones lay their keyboard over the page, and some scroll the page behind it. */
export function useKeyboardVisibility() {
  useMountEffect(() => {
    const { visualViewport } = window;
    if (!visualViewport || !(PLATFORM_IS_IOS || PLATFORM_IS_ANDROID)) return undefined;

    const update = () => {
      const isVisible = visualViewport.height !== document.documentElement.clientHeight;
      queueMutateTask(() => {
        document.body.classList.toggle(CLASS_NAME, isVisible);
        if (!isVisible && visualViewport.pageTop > 0) window.scrollTo(0, 0);
      });
    };
    visualViewport.addEventListener('resize', update);
    return () => visualViewport.removeEventListener('resize', update);
  });
}
