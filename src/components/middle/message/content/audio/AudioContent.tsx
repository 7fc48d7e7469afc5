/*
 * Connects the audio player of a message with the transcription below it. The global state
 * supplies the transfer progress, the transcription and whether one can be requested, while hiding
 * the text is local state that the player switches through a callback. Whether the text is shown
 * also decides where the time goes, so that it appears in one place.
 */
import Vexel, { useStableCallback, useState, useTranslateFunction } from '../../../../../framework';
import { getActions, withGlobal } from '../../../../../global';
import { isMessageLocal } from '../../../../../global/helpers';
import { selectIsCurrentUserPremium } from '../../../../../global/selectors';
import type { Transcription } from '../../../../../global/types';
import { joinClassNames } from '../../../../../shared/classNames';
import { AudioOrigin } from '../../../../../shared/enums';
import Audio from '../../../../common/audio/Audio';
import type { ContentProps } from '../contentKind';
import { cancelUpload, selectTransferState, type TransferState } from '../transferState';
import './AudioContent.scss';

type StateProps = TransferState & { canTranscribe: boolean; transcription?: Transcription };

/** Music, or a voice message with its transcription. */
const AudioContent = ({
  message,
  list,
  isProtected,
  isInSelectMode,
  isSelected,
  meta,
  uploadProgress,
  isDownloading,
  canTranscribe,
  transcription,
}: ContentProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isTranscriptionHidden, setIsTranscriptionHidden] = useState(false);
  const { transcriptionId } = message;
  // The id is empty while the transcription is requested.
  const isTranscribing = transcriptionId === '' || Boolean(transcription?.isPending);
  // A finished transcription without text is treated like a failed one. Both show the "no words"
  // message in place of the transcription.
  const isWordless = Boolean(transcription && !transcription.isPending && !transcription.text);
  const isTranscriptionError = message.isTranscriptionError || isWordless;
  const text = isTranscriptionError ? translate('NoWordsRecognized') : transcription?.text;
  // Text that has arrived is already shown while the transcription is pending, with the
  // `is-growing` class. `isTranscribed` becomes true only once it's complete.
  const isTextShown = Boolean(text) && !isTranscriptionHidden;

  // In a scheduled message, pressing play does nothing. Otherwise the player opens with the thread
  // of this list, which the callback's arguments don't include.
  const play = useStableCallback((messageId: number, chatId: string) => {
    if (!message.isScheduled) getActions().openAudioPlayer({ chatId, threadId: list.threadId, messageId });
  });

  return (
    <>
      <div className="content-audio">
        <Audio
          message={message}
          origin={AudioOrigin.Inline}
          theme={list.theme}
          noAvatars={list.noAvatars}
          uploadProgress={uploadProgress}
          isDownloading={isDownloading}
          // A single message has its check mark beside the bubble.
          isSelectable={isInSelectMode && Boolean(message.groupedId)}
          isSelected={isSelected}
          canDownload={!isProtected}
          canTranscribe={canTranscribe}
          isTranscribing={isTranscribing}
          isTranscribed={Boolean(transcription?.text) && !isTranscribing}
          isTranscriptionError={isTranscriptionError}
          isTranscriptionHidden={isTranscriptionHidden}
          onHideTranscription={setIsTranscriptionHidden}
          onPlay={play}
          onCancelUpload={() => cancelUpload(message)}
        />
        {!isTextShown && meta}
      </div>
      {isTextShown && (
        <div
          className={joinClassNames('text-content transcription', isTranscribing && 'is-growing')}
          dir="auto"
          aria-live="polite"
        >
          <span className="words">{text}</span>
          {meta}
        </div>
      )}
    </>
  );
};

/**
 * The message holds just the id of its transcription. The text is looked up in the global state,
 * so the component gets new props as it grows.
 */
export default withGlobal<ContentProps>((global, props): StateProps => {
  const { content, isScheduled, transcriptionId } = props.message;
  return {
    ...selectTransferState(global, props),
    canTranscribe:
      Boolean(content.voice) && !isScheduled && !isMessageLocal(props.message) && selectIsCurrentUserPremium(global),
    transcription: transcriptionId ? global.transcriptions[transcriptionId] : undefined,
  };
})(AudioContent);
