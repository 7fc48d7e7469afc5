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
    if (!PLATFORM_IS_IOS || !isActive) return undefined;
    const others = Array.from(document.querySelectorAll('input')).filter(
      (input) => input !== inputRef.current && !input.disabled,
    );
    for (const input of others) input.disabled = true;
    return () => {
      for (const input of others) input.disabled = false;
    };
  }, [isActive]);
}

/** Keeps the page between the edge of the screen and the keyboard, which some phones lay over it. */
export function useRoomAboveKeyboard(inputRef: InputRef) {
  useMountEffect(() => {
    const { visualViewport } = window;
    if (!visualViewport) return undefined;

    const fitPage = (isTyping: boolean) => {
      const { pageTop, height } = visualViewport;
      queueMutateTask(() => {
        const page = document.getElementById('Main');
        if (!page) return;
        setKeptStyles(page, {
          transform: isTyping ? `translateY(${pageTop}px)` : '',
          height: isTyping ? `${height}px` : '',
        });
        if (isTyping) document.documentElement.scrollTop = pageTop;
      });
    };
    const handleResize = () => fitPage(document.activeElement === inputRef.current);
    visualViewport.addEventListener('resize', handleResize);
    return () => {
      visualViewport.removeEventListener('resize', handleResize);
      // A phone that is turned may have room for the other columns, and then the field goes while it is typed into.
      fitPage(false);
    };
  });
}
