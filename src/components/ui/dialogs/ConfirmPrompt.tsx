import Vexel, { memo, useTranslateFunction, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import Button from '../Button';
import Modal from './Modal';
import { useAnswerButtons } from './useAnswerButtons';

type OwnProps = {
  isOpen: boolean;
  title?: string;
  header?: VexelNode;
  /** The two characters "\n" in it begin a new paragraph. */
  text?: string;
  textParts?: VexelNode;
  confirmLabel?: VexelNode;
  confirmIsDestructive?: boolean;
  isConfirmDisabled?: boolean;
  isOnlyConfirm?: boolean;
  areButtonsInColumn?: boolean;
  className?: string;
  children?: VexelNode;
  confirmHandler: () => void;
  onClose: () => void;
  onCloseAnimationEnd?: () => void;
};

const ConfirmPrompt = ({
  isOpen,
  title,
  header,
  text,
  textParts,
  confirmLabel = 'Confirm',
  confirmIsDestructive,
  isConfirmDisabled,
  isOnlyConfirm,
  areButtonsInColumn,
  className,
  children,
  confirmHandler,
  onClose,
  onCloseAnimationEnd,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const { questionId, buttonsProps } = useAnswerButtons(isOpen);

  return (
    <Modal
      className={joinClassNames('confirm', className)}
      title={title || translate('Parlevox')}
      header={header}
      isOpen={isOpen}
      onClose={onClose}
      onCloseAnimationEnd={onCloseAnimationEnd}
      onEnter={() => !isConfirmDisabled && confirmHandler()}
    >
      <div id={questionId}>
        {text?.split('\\n').map((paragraph) => (
          <p>{paragraph}</p>
        ))}
        {textParts || children}
      </div>
      <div className={areButtonsInColumn ? 'dialog-buttons-column' : 'dialog-buttons mt-2'} {...buttonsProps}>
        <Button
          className="confirm-dialog-button"
          isText
          color={confirmIsDestructive ? 'danger' : 'primary'}
          disabled={isConfirmDisabled}
          onClick={confirmHandler}
        >
          {confirmLabel}
        </Button>
        {!isOnlyConfirm && (
          <Button className="confirm-dialog-button" isText onClick={onClose}>
            {translate('Cancel')}
          </Button>
        )}
      </div>
    </Modal>
  );
};

export default memo(ConfirmPrompt);
