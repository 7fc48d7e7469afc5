/*
 * Collects a reason and a free comment and passes them to the report action that fits the subject.
 * On each render, `getSender` binds the given ids to that action, or yields a falsy value if an id
 * is missing, in which case nothing is rendered. `handleReport` calls the sender with the local
 * state and then `onClose`, without waiting for a result. The parent decides whether the dialog is
 * open.
 */
import Vexel, {
  type ElementEvent,
  memo,
  useDeferredEffect,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import type { AppPhoto, AppReportReason } from '../../../shared/types';
import RadioGroup from '../../ui/choices/RadioGroup';
import AnswerButton from '../../ui/dialogs/AnswerButton';
import Modal from '../../ui/dialogs/Modal';
import InputText from '../../ui/fields/InputText';

type OwnProps = {
  isOpen: boolean;
  /** The kind of content to report. It determines which of the ids below must be set. */
  subject?: 'messages' | 'peer' | 'media' | 'story';
  /** Ids of messages in the open chat. */
  messageIds?: number[];
  /**
   * Required for the subjects "peer", "media" and "story".
   */
  peerId?: string;
  /**
   * Required for "media", together with `peerId`.
   */
  photo?: AppPhoto;
  /**
   * Required for "story", together with `peerId`.
   */
  storyId?: number;
  onClose: () => void;
  onCloseAnimationEnd?: () => void;
};

/**
 * The part that all reports share. Each sender adds the ids of its own subject.
 */
type Report = { reason: AppReportReason; description: string };

/** Asks for the reason before a chat, a photo, a story or messages are reported to the moderators. */
const ReportModal = ({
  isOpen,
  subject = 'messages',
  messageIds,
  peerId,
  photo,
  storyId,
  onClose,
  onCloseAnimationEnd,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const [reason, setReason] = useState<AppReportReason>('spam');
  const [description, setDescription] = useState('');

  // The reset on closing also covers a cancelled report, so the next one starts with "spam" and an
  // empty comment.
  useDeferredEffect(() => {
    if (isOpen) return;
    setReason('spam');
    setDescription('');
  }, [isOpen]);

  const handleDescriptionChange = useStableCallback((event: ElementEvent<HTMLInputElement>) =>
    setDescription(event.currentTarget.value),
  );

  // `getSender` can be called above its definition because function declarations are hoisted. The
  // early return stands below the hooks, so that they run on every render, even if nothing is
  // shown.
  const send = getSender();
  if (!send) return undefined;

  // Each case gives either a function or the first falsy operand of its `&&` chain. For example,
  // "story" with a `peerId` but no `storyId` gives undefined, and the dialog is not rendered.
  function getSender() {
    const actions = getActions();
    switch (subject) {
      case 'messages':
        return (
          messageIds &&
          ((report: Report) => {
            actions.reportMessages({ messageIds, ...report });
            // Only a report of messages ends the select mode; the other subjects do not touch it.
            actions.exitMessageSelectMode();
          })
        );
      case 'peer':
        return peerId && ((report: Report) => actions.reportPeer({ chatId: peerId, ...report }));
      case 'media':
        return (
          peerId && photo && ((report: Report) => actions.reportProfilePhoto({ chatId: peerId, photo, ...report }))
        );
      case 'story':
        return peerId && storyId && ((report: Report) => actions.reportStory({ peerId, storyId, ...report }));
    }
  }

  // Serves both the button and the Enter key. TypeScript does not carry the result of the early
  // return above into a function declaration, hence the repeated check of `send`.
  function handleReport() {
    if (send) send({ reason, description });
    onClose();
  }

  // Messages have a title of their own, while the other three subjects share one.
  const title = translate(subject === 'messages' ? 'lng_report_message_title' : 'ReportPeer.Report');

  return (
    <Modal
      className="report"
      isOpen={isOpen}
      title={title}
      onClose={onClose}
      onCloseAnimationEnd={onCloseAnimationEnd}
      onEnter={handleReport}
    >
      <RadioGroup
        name="report-message"
        options={[
          { value: 'spam', label: translate('lng_report_reason_spam') },
          { value: 'violence', label: translate('lng_report_reason_violence') },
          { value: 'pornography', label: translate('lng_report_reason_pornography') },
          { value: 'childAbuse', label: translate('lng_report_reason_child_abuse') },
          { value: 'copyright', label: translate('ReportPeer.ReasonCopyright') },
          { value: 'illegalDrugs', label: translate('Illegal Drugs') },
          { value: 'personalDetails', label: translate('Personal Details') },
          { value: 'other', label: translate('lng_report_reason_other') },
        ]}
        selected={reason}
        onChange={setReason}
      />
      <InputText
        className="mt-2"
        label={translate('lng_report_reason_description')}
        value={description}
        onChange={handleDescriptionChange}
      />
      <div className="dialog-buttons mt-2">
        <AnswerButton color="danger" onClick={handleReport}>
          {translate('lng_report_button')}
        </AnswerButton>
        <AnswerButton onClick={onClose}>{translate('Cancel')}</AnswerButton>
      </div>
    </Modal>
  );
};

export default memo(ReportModal);
