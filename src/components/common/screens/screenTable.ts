import type { Component } from '../../../framework';
import type { GlobalState } from '../../../global/types';

export type ScreenProps<Screen> = {
  screen: Screen;
  /** The screen is visible. The screens from which it was opened stay rendered below it, but are inactive. */
  isActive: boolean;
  /** The screen is visible, or another one that was opened from it. */
  isOpen: boolean;
  onScreenSelect: (screen: Screen) => void;
  onBack: () => void;
  /** Closes the whole stack at once. */
  onClose: () => void;
};

type ScreenEntry<Screen, ContentProps> = {
  /** The key of the title, or a component that renders it. */
  title: string | Component<ScreenProps<Screen> & ContentProps>;
  /** The screen to which the back button leads. Without a parent, it closes the stack. */
  parent?: Screen | ((global: GlobalState) => Screen | undefined);
  component: Component<ScreenProps<Screen> & ContentProps>;
  /** Buttons beside the title. */
  tools?: Component<ScreenProps<Screen> & ContentProps>;
};

/** The screens of a stack, in which one opens another. `ContentProps` are additional props that all of them get. */
export type ScreenTable<Screen extends number, ContentProps = object> = Partial<
  Record<Screen, ScreenEntry<Screen, ContentProps>>
>;

export function getParentScreen<Screen extends number, ContentProps>(
  screens: ScreenTable<Screen, ContentProps>,
  screen: Screen,
  global: GlobalState,
) {
  const parent = screens[screen]?.parent;
  return typeof parent === 'function' ? parent(global) : parent;
}

/** Returns the path to a screen, starting with its first ancestor. */
export function getScreenPath<Screen extends number, ContentProps>(
  screens: ScreenTable<Screen, ContentProps>,
  screen: Screen,
  global: GlobalState,
): Screen[] {
  const parent = getParentScreen(screens, screen, global);
  return parent === undefined ? [screen] : [...getScreenPath(screens, parent, global), screen];
}
