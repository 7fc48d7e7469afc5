import type { Component } from '../../../framework';
import type { GlobalState } from '../../../global/types';

export type ScreenProps<Screen> = {
  screen: Screen;
  /** The screen is the one that is shown. Those that it was opened from stay below it, and keep still. */
  isActive: boolean;
  /** The screen is shown, or one that was opened from it. */
  isOpen: boolean;
  onScreenSelect: (screen: Screen) => void;
  onBack: () => void;
  /** Leads out of the stack at once. */
  onClose: () => void;
};

type ScreenEntry<Screen, ContentProps> = {
  /** The key of its text, or what stands in its place. */
  title: string | Component<ScreenProps<Screen> & ContentProps>;
  /** Where the way back leads. Without a parent it leads out. */
  parent?: Screen | ((global: GlobalState) => Screen | undefined);
  component: Component<ScreenProps<Screen> & ContentProps>;
  /** What stands beside the title. */
  tools?: Component<ScreenProps<Screen> & ContentProps>;
};

/** Screens that open one from the other in the same place. They may all get more props, such as what they are about. */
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

/** The screen after those that lie below it, the first one first. */
export function getScreenPath<Screen extends number, ContentProps>(
  screens: ScreenTable<Screen, ContentProps>,
  screen: Screen,
  global: GlobalState,
): Screen[] {
  const parent = getParentScreen(screens, screen, global);
  return parent === undefined ? [screen] : [...getScreenPath(screens, parent, global), screen];
}
