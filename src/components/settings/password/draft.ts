import { useDeferredEffect } from '../../../framework';
import type { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';

const EMPTY = { currentPassword: '', password: '', hint: '' };

/** The inputs of the previous steps. They aren't part of the global state, so that nothing else can read them. */
export const draft = { ...EMPTY };

/** Clears the draft when the first screen of the steps is shown again or closed. */
export function useFreshDraft({ isActive, isOpen }: Pick<ScreenProps<SettingsScreens>, 'isActive' | 'isOpen'>) {
  useDeferredEffect(() => () => void Object.assign(draft, EMPTY), [isActive, isOpen]);
}
