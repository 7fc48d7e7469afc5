import { queueMutateTask, type Ref, setKeptStyles, useDeferredEffect } from '../../../framework';
import type { ThemeKey } from '../../../global/types';
import { CUSTOM_APPENDIX_ATTRIBUTE, MESSAGE_CONTENT_SELECTOR } from '../../../shared/constants';
import { bubbleAppendixColor } from './bubbleAppendixColor';

type Options = {
  /** Whether the image fills the corner at which the bubble has its tail. */
  shouldAffectAppendix?: boolean;
  imageUrl?: string;
  /** The ratio of width to height of the visible part. */
  shownRatio: number;
  isOwn: boolean;
  isSelected?: boolean;
  theme?: ThemeKey;
};

/** Gives the tail of a bubble the colour of the image in its corner. */
export function useAppendixColor(
  ref: Ref<HTMLElement | undefined>,
  { shouldAffectAppendix, imageUrl, shownRatio, isOwn, isSelected, theme }: Options,
) {
  useDeferredEffect(() => {
    const content = ref.current?.closest<HTMLElement>(MESSAGE_CONTENT_SELECTOR);
    if (!shouldAffectAppendix || !imageUrl || !content) return undefined;

    let isSuperseded = false;
    void bubbleAppendixColor(imageUrl, isOwn, isSelected, theme, shownRatio).then(
      (color) =>
        queueMutateTask(() => {
          if (isSuperseded) return;
          setKeptStyles(content, { '--appendix-bg': color });
          content.setAttribute(CUSTOM_APPENDIX_ATTRIBUTE, '');
        }),
      // If the image can't be read, the tail has the colour of the bubble.
      () => {},
    );

    return () => {
      isSuperseded = true;
    };
  }, [ref, shouldAffectAppendix, imageUrl, shownRatio, isOwn, isSelected, theme]);

  useDeferredEffect(() => {
    if (!shouldAffectAppendix) return undefined;
    const content = ref.current?.closest(MESSAGE_CONTENT_SELECTOR);
    return () => queueMutateTask(() => content?.removeAttribute(CUSTOM_APPENDIX_ATTRIBUTE));
  }, [ref, shouldAffectAppendix]);
}
