import type { Component } from '../../../src/framework';

/**
 * One group of components. A file in `sections` that exports one by default is on the page. On the screenshots, the
 * first control inside an element with `data-state="hover"` or `data-state="focus focus-visible"` is in that state.
 */
export type KitSection = {
  title: string;
  /** Each with everything it can look like. */
  examples?: Record<string, Component>;
  /** What covers the page, such as dialogs: shown one at a time. */
  overlays?: Record<string, Component>;
};
