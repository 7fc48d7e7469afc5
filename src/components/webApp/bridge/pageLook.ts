import { extractCurrentThemeParams } from '../../../app/theme/themeParams';
import { objectsShallowEqual } from '../../../shared/equality';
import type { PageEvent } from '../../common/outsidePage/pageEvents';
import { type MainButtonState, readColor, readFields, readHeaderColor, readMainButton } from './pageWords';

/** The parts of the window that a page can change. Undefined colours come from the theme. */
export type PageLook = {
  hasBackButton: boolean;
  hasSettingsButton: boolean;
  /** Whether the user must confirm that the page closes. */
  needsConfirmation: boolean;
  backgroundColor?: string;
  headerColor?: string;
  mainButton?: MainButtonState;
};

export const INITIAL_LOOK: PageLook = { hasBackButton: false, hasSettingsButton: false, needsConfirmation: false };

/** Returns the same object if nothing changes, because some pages repeat an event many times a second. */
export function changeLook(look: PageLook, event: PageEvent): PageLook {
  const newLook = { ...look, ...readChange(look, event) };
  return objectsShallowEqual(look, newLook) ? look : newLook;
}

function readChange({ mainButton }: PageLook, { eventType, eventData }: PageEvent): Partial<PageLook> | undefined {
  const fields = readFields(eventData);
  switch (eventType) {
    case 'web_app_setup_back_button':
      return { hasBackButton: Boolean(fields.is_visible) };
    case 'web_app_setup_settings_button':
      return { hasSettingsButton: Boolean(fields.is_visible) };
    case 'web_app_setup_closing_behavior':
      return { needsConfirmation: Boolean(fields.need_confirmation) };
    case 'web_app_set_background_color':
      return { backgroundColor: readColor(fields.color) };
    case 'web_app_set_header_color': {
      const headerColor = readHeaderColor(fields, extractCurrentThemeParams());
      return headerColor ? { headerColor } : undefined;
    }
    case 'web_app_setup_main_button': {
      const newButton = readMainButton(fields);
      return mainButton && objectsShallowEqual(mainButton, newButton) ? undefined : { mainButton: newButton };
    }
    default:
      return undefined;
  }
}
