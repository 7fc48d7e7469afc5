/*
 * Renders a popup whose title, message and buttons come from the page, and reports how the user
 * left it. Each button answers with its own id, while the close icon and closing the dialog answer
 * without one. Missing button texts are replaced by translated labels.
 */
import Vexel, { useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { renderText } from '../../common/helpers/renderText';
import AnswerButton from '../../ui/dialogs/AnswerButton';
import Modal from '../../ui/dialogs/Modal';
import { freezeWhenClosed } from '../../ui/helpers/freezeWhenClosed';
import IconButton from '../../ui/IconButton';
import type { PagePopup, PopupButton } from '../bridge/pageWords';
import './PagePopupModal.scss';

type OwnProps = { isOpen: boolean; popup?: PagePopup; botName?: string; onAnswer: (buttonId?: string) => void };

/**
 * Labels for buttons without a text of their own. Types that aren't listed get "OK".
 */
const DEFAULT_LABELS: Partial<Record<string, string>> = { ok: 'OK', cancel: 'Cancel', close: 'Close' };

/** A short text from the page with up to three buttons. */
const PagePopupModal = ({ isOpen, popup, botName, onAnswer }: OwnProps) => {
  const translate = useTranslateFunction();
  if (!popup) return undefined;

  const { title, message, buttons } = popup;
  // The page's text comes first. With an empty text, the type `cancel` gives "Cancel", while
  // `destructive` or a missing type gives "OK".
  const getLabel = ({ type, text }: PopupButton) => text || translate(DEFAULT_LABELS[type ?? ''] ?? 'OK');

  // The title may be empty, in which case the bot's name serves as the accessible label. The
  // buttons use their index as key, because ids are optional and the page may repeat them.
  return (
    <Modal
      className={joinClassNames('confirm PagePopupModal', !title && 'without-title')}
      isOpen={isOpen}
      ariaLabel={title || botName}
      header={
        <div className="modal-header">
          <div className="modal-title" dir="auto">
            {renderText(title)}
          </div>
          <IconButton icon="close" ariaLabel={translate('Close')} onClick={() => onAnswer()} />
        </div>
      }
      onClose={() => onAnswer()}
    >
      <div dir="auto">{renderText(message, ['br', 'emoji'])}</div>
      <div className="dialog-buttons mt-2">
        {buttons.map((button, index) => (
          <AnswerButton
            key={index}
            color={button.type === 'destructive' ? 'danger' : 'primary'}
            onClick={() => onAnswer(button.id)}
          >
            {renderText(getLabel(button))}
          </AnswerButton>
        ))}
      </div>
    </Modal>
  );
};

export default freezeWhenClosed(PagePopupModal);
