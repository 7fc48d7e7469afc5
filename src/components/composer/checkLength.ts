import { getActions, getGlobal } from '../../global';
import { selectCurrentLimit } from '../../global/selectors';

const MAX_TEXT_LENGTH = 4096;

/**
 * Tells the user by how many characters a text is too long. The server would refuse it when it can't be changed any
 * more.
 */
export function checkLength(text: string, isCaption: boolean) {
  const limit = isCaption ? selectCurrentLimit(getGlobal(), 'captionLength') : MAX_TEXT_LENGTH;
  const excess = text.length - limit;
  if (excess <= 0) return true;

  getActions().showDialog({
    data: {
      message: 'MESSAGE_TOO_LONG_PLEASE_REMOVE_CHARACTERS',
      textParams: { '{EXTRA_CHARS_COUNT}': String(excess), '{PLURAL_S}': excess > 1 ? 's' : '' },
      hasErrorKey: true,
    },
  });
  return false;
}
