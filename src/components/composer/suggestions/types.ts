import type { Ref, Signal } from '../../../framework';

/** The message input to which the suggestions belong. */
export type WatchedInput = {
  isEnabled: boolean;
  inputRef: Ref<HTMLDivElement | undefined>;
  getHtml: Signal<string>;
};
