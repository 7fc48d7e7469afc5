import {
  PLATFORM_IS_IOS,
  queueMutateTask,
  type Ref,
  setKeptStyles,
  useMountEffect,
  useMutatePhaseEffect,
} from '../../../framework';

type InputRef = Ref<HTMLInputElement | undefined>;

/** Above its keyboard iOS offers ways to all other inputs of the page, also to those that are covered. */
export function useSingleInput(inputRef: InputRef, isActive: boolean) {
  useMutatePhaseEffect(() => {
    if (!PLATFORM_IS_IOS) return;
    for (const input of document.querySelectorAll('input')) {
      input.disabled = isActive && input !== inputRef.current;
    }
  }, [isActive]);
}

/** Keeps the page between the edge of the screen and the keyboard, which some phones lay over it. */
export function useRoomAboveKeyboard(inputRef: InputRef) {
  useMountEffect(() => {
    const { visualViewport } = window;
    if (!visualViewport) return undefined;

    const fitPage = () => {
      const hasFocus = document.activeElement === inputRef.current;
      const { pageTop, height } = visualViewport;
      queueMutateTask(() => {
        const page = document.getElementById('Main');
        if (!page) return;
        setKeptStyles(page, {
          transform: hasFocus ? `translateY(${pageTop}px)` : '',
          height: hasFocus ? `${height}px` : '',
        });
        if (hasFocus) document.documentElement.scrollTop = pageTop;
      });
    };
    visualViewport.addEventListener('resize', fitPage);
    return () => visualViewport.removeEventListener('resize', fitPage);
  });
}
