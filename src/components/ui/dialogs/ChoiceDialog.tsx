/*
 * Builds a dialog from a list of texts and choices and adds a Cancel button. A button calls its
 * onSelect and nothing else, so the caller has to close the dialog after a choice.
 */
import Vexel, { useTranslateFunction, type VexelNode } from '../../../framework';
import { dropFalsy } from '../../../shared/collections';
import AnswerButton from './AnswerButton';
import Modal from './Modal';
import { useAnswerButtons } from './useAnswerButtons';

export type DialogChoice = { label: VexelNode; isDestructive?: boolean; onSelect: () => void };

type OwnProps = {
  isOpen: boolean;
  className: string;
  title: VexelNode;
  /** Each text becomes a paragraph. */
  texts: readonly VexelNode[];
  /**
   * Falsy entries are dropped, so a caller can write a condition in place of a choice.
   */
  choices: readonly (DialogChoice | false | undefined)[];
  onClose: () => void;
};

/** Asks the user to choose one of several actions. If only one action is possible, Enter chooses it. */
const ChoiceDialog = ({ isOpen, className, title, texts, choices, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  const { questionId, buttonsProps } = useAnswerButtons(isOpen);

  const offered = dropFalsy(choices);
  // Cancel isn't counted. From [false, choice] one choice remains, which Enter selects and which
  // shares a row with Cancel. With several choices, Enter gets no handler and the buttons form a
  // column.
  const onlyChoice = offered.length === 1 ? offered[0] : undefined;

  return (
    <Modal isOpen={isOpen} className={className} title={title} onClose={onClose} onEnter={onlyChoice?.onSelect}>
      <div id={questionId}>{texts.map((text) => text && <p>{text}</p>)}</div>
      <div className={onlyChoice ? 'dialog-buttons mt-2' : 'dialog-buttons-column'} {...buttonsProps}>
        {offered.map(({ label, isDestructive, onSelect }) => (
          <AnswerButton color={isDestructive ? 'danger' : 'primary'} onClick={onSelect}>
            {label}
          </AnswerButton>
        ))}
        <AnswerButton onClick={onClose}>{translate('Cancel')}</AnswerButton>
      </div>
    </Modal>
  );
};

export default ChoiceDialog;
