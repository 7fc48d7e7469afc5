/*
 * Asks a question in a Modal that is confirmed by a button or Enter and cancelled by a second
 * button. Both answers only call the parent's handlers, so the parent must set isOpen to false
 * after either of them.
 */
import Vexel, { memo, useTranslateFunction, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import AnswerButton from './AnswerButton';
import Modal from './Modal';
import { useAnswerButtons } from './useAnswerButtons';

type OwnProps = {
  isOpen: boolean;
  title?: string;
  header?: VexelNode;
  /** The character sequence "\n" (a backslash and an "n") starts a new paragraph. */
  text?: string;
  /**
   * If this is set, children aren't shown.
   */
  textParts?: VexelNode;
  confirmLabel?: VexelNode;
  confirmIsDestructive?: boolean;
  isConfirmDisabled?: boolean;
  /**
   * Leaves out the Cancel button. onClose is still needed, because the Modal gets it too.
   */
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
  confirmLabel,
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

  // Enter reaches confirmHandler without the button, so onEnter has to check isConfirmDisabled
  // itself. An empty title is replaced by the default just like a missing one, while confirmLabel
  // falls back only for null or undefined. A real line break in the text doesn't split it.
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
        <AnswerButton
          color={confirmIsDestructive ? 'danger' : 'primary'}
          disabled={isConfirmDisabled}
          onClick={confirmHandler}
        >
          {confirmLabel ?? translate('AutoDeleteConfirm')}
        </AnswerButton>
        {!isOnlyConfirm && <AnswerButton onClick={onClose}>{translate('Cancel')}</AnswerButton>}
      </div>
    </Modal>
  );
};

export default memo(ConfirmPrompt);
