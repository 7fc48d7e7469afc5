/*
 * Shows one button that first requests a transcription and later shows or hides it. `isDone`
 * decides which of the two a press does, and also selects the icon. The button keeps no state of
 * its own: progress, result and visibility come from the parent, which must store the value passed
 * to `onHideTranscription` for the toggle to have an effect.
 */
import Vexel, { useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { joinClassNames } from '../../../shared/classNames';
import type { AppMessage } from '../../../shared/types';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';

export type TranscriptionProps = {
  isTranscribing?: boolean;
  isTranscribed?: boolean;
  isTranscriptionError?: boolean;
  /**
   * Undefined counts as shown, so the first press after completion passes `true`.
   */
  isTranscriptionHidden?: boolean;
  onHideTranscription?: (isHidden: boolean) => void;
};

/** Requests the transcription of a voice message, and then shows or hides it. */
const TranscribeButton = ({
  message,
  isTranscribing,
  isTranscribed,
  isTranscriptionError,
  isTranscriptionHidden,
  onHideTranscription,
}: TranscriptionProps & { message: AppMessage }) => {
  const translate = useTranslateFunction();
  // An error counts as done, so it can be shown and hidden like a text.
  const isDone = Boolean(isTranscribed || isTranscriptionError);

  function handleClick() {
    // While a first request is running, neither branch applies, so repeated presses don't send it
    // again.
    if (isDone && onHideTranscription) onHideTranscription(!isTranscriptionHidden);
    else if (!isTranscribing) getActions().transcribeAudio({ chatId: message.chatId, messageId: message.id });
  }

  return (
    <Button
      className="transcribe-button"
      size="tiny"
      color="translucent"
      ariaLabel={translate('Transcription')}
      isExpanded={isDone && !isTranscriptionHidden}
      onClick={handleClick}
    >
      <Icon
        name={isDone ? 'down' : 'transcribe'}
        className={joinClassNames('transcribe-icon', isDone && !isTranscriptionHidden && 'transcribe-shown')}
      />
      {isTranscribing && (
        <svg className="transcribe-outline" viewBox="0 0 32 24" aria-hidden="true">
          <rect width="32" height="24" rx="6" fill="none" stroke-width="3" stroke-dasharray="32,68" />
        </svg>
      )}
    </Button>
  );
};

export default TranscribeButton;
