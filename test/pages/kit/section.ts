import type { Component } from '../../../src/framework';

/**
 * A group of components. Each file in `sections` exports one by default, and the page shows it. On screenshots, the
 * first control inside an element with `data-state="hover"` or `data-state="focus focus-visible"` is in that state.
 */
export type KitSection = {
  title: string;
  /** Each example shows a component in all its forms. */
  examples?: Record<string, Component>;
  /** Components that cover the page, such as dialogs. They are shown one at a time. */
  overlays?: Record<string, Component>;
};
