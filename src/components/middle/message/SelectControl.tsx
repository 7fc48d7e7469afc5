import Vexel, { useTranslateFunction } from '../../../framework';
import { buildSpokenSummary, SUMMARY_TRUNCATE_LENGTH } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import type { AppMessage } from '../../../shared/types';
import { makePressKeyHandler } from '../../ui/helpers/pressKey';
import Icon from '../../ui/Icon';
import '../../common/media/selectControl.scss';

type OwnProps = {
  message: AppMessage;
  isSelected: boolean;
  /** The check mark selects all files that were sent together. */
  isForGroup?: boolean;
  onToggle: (event: MouseEvent | KeyboardEvent) => void;
};

/** The check mark beside a message. A click on it is handled by the message, which can be clicked anywhere. */
const SelectControl = ({ message, isSelected, isForGroup, onToggle }: OwnProps) => {
  const translate = useTranslateFunction();
  return (
    // biome-ignore lint/a11y/useSemanticElements: a real checkbox would keep the clicks from the message
    <div
      className={joinClassNames('message-select-control', isForGroup && 'group-select', isSelected && 'is-selected')}
      role="checkbox"
      tabIndex={0}
      aria-checked={isSelected}
      aria-label={`${translate('Common.Select')}: ${buildSpokenSummary(translate, message, false, SUMMARY_TRUNCATE_LENGTH)}`}
      onClick={isForGroup ? onToggle : undefined}
      onKeyDown={makePressKeyHandler(onToggle)}
    >
      {isSelected && <Icon name="select" />}
    </div>
  );
};

export default SelectControl;
