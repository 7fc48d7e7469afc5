import Vexel, { useStableCallback, useTranslateFunction, type VexelNode } from '../../../../../framework';
import { getActions } from '../../../../../global';
import { joinClassNames } from '../../../../../shared/classNames';
import { makePressable } from '../../../../common/helpers/makePressable';
import Icon from '../../../../ui/Icon';
import '../../../../common/media/selectControl.scss';

type OwnProps = {
  messageId: number;
  place: string;
  /** Places it in the album. */
  style: string;
  isInSelectMode: boolean;
  isSelected?: boolean;
  children: VexelNode;
};

/** Lets people choose one picture of an album. */
const AlbumItem = ({ messageId, place, style, isInSelectMode, isSelected = false, children }: OwnProps) => {
  const translate = useTranslateFunction();

  const toggle = useStableCallback((event: MouseEvent | KeyboardEvent) => {
    // The bubble around it would select the whole album.
    event.stopPropagation();
    getActions().toggleMessageSelection({ messageId, withShift: event.shiftKey });
  });

  return (
    <div
      className={joinClassNames(
        'album-item-select-wrapper',
        isInSelectMode && 'is-selecting',
        isSelected && 'is-selected',
      )}
      style={style}
      {...(isInSelectMode && {
        ...makePressable(toggle),
        role: 'checkbox',
        'aria-checked': isSelected,
        'aria-label': `${translate('Common.Select')}: ${place}`,
      })}
    >
      <div className="album-item" inert={isInSelectMode}>
        {children}
      </div>
      {isInSelectMode && <div className="message-select-control">{isSelected && <Icon name="select" />}</div>}
    </div>
  );
};

export default AlbumItem;
