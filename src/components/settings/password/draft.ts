import { useDeferredEffect } from '../../../framework';
import type { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';

const EMPTY = { currentPassword: '', password: '', hint: '' };

/** What the steps towards a new password or passcode have gathered. No state, since nobody else may see it. */
export const draft = { ...EMPTY };

/** For the screen that the steps begin at: whoever comes back to it, or leaves them, begins anew. */
export function useFreshDraft({ isActive, isOpen }: Pick<ScreenProps<SettingsScreens>, 'isActive' | 'isOpen'>) {
  useDeferredEffect(() => () => void Object.assign(draft, EMPTY), [isActive, isOpen]);
}
