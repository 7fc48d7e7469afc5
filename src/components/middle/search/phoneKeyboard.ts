import {
  PLATFORM_IS_IOS,
  queueMutateTask,
  type Ref,
  setKeptStyles,
  useMountEffect,
  useMutatePhaseEffect,
} from '../../../framework';

type InputRef = Ref<HTMLInputElement | undefined>;

/**
 * Above its keyboard, iOS has buttons that lead to the other fields of the page, even to covered ones. They are
 * disabled while the search is active.
 */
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

/** Fits the page into the area above the keyboard, since some phones lay the keyboard over the page. */
export function useRoomAboveKeyboard(inputRef: InputRef) {
  useMountEffect(() => {
    const { visualViewport } = window;
    if (!visualViewport) return undefined;

    const fitPage = (area?: { pageTop: number; height: number }) => {
      queueMutateTask(() => {
        const page = document.getElementById('Main');
        if (!page) return;
        setKeptStyles(page, {
          transform: area ? `translateY(${area.pageTop}px)` : '',
          height: area ? `${area.height}px` : '',
        });
        if (area) document.documentElement.scrollTop = area.pageTop;
      });
    };
    const handleResize = () => {
      const { pageTop, height } = visualViewport;
      fitPage(document.activeElement === inputRef.current ? { pageTop, height } : undefined);
    };
    visualViewport.addEventListener('resize', handleResize);
    return () => {
      visualViewport.removeEventListener('resize', handleResize);
      // The field may disappear while the user types, for example when the phone is turned and the other columns have
      // room.
      fitPage();
    };
  });
}
