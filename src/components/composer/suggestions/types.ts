import type { Ref, Signal } from '../../../framework';

/** The message input for which something is suggested. */
export type WatchedInput = {
  isEnabled: boolean;
  inputRef: Ref<HTMLDivElement | undefined>;
  getHtml: Signal<string>;
};
