import Vexel, { useStableCallback, useTranslateFunction, type VexelNode } from '../../../../../framework';
import { getActions } from '../../../../../global';
import { joinClassNames } from '../../../../../shared/classNames';
import { makePressable } from '../../../../common/helpers/makePressable';
import Icon from '../../../../ui/Icon';
import '../../../../common/media/selectControl.scss';

type OwnProps = {
  messageId: number;
  place: string;
  /** The position and size in the album. */
  style: string;
  isInSelectMode: boolean;
  isSelected?: boolean;
  children: VexelNode;
};

/** A photo or video in an album. During a selection, it can be selected by itself. */
const AlbumItem = ({ messageId, place, style, isInSelectMode, isSelected = false, children }: OwnProps) => {
  const translate = useTranslateFunction();

  const toggle = useStableCallback((event: MouseEvent | KeyboardEvent) => {
    // The click would otherwise reach the message, which selects the whole album.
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
