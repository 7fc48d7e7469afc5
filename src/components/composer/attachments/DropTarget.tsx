/*
 * Shows one drop zone and hands what is dropped on it to the parent. The same `isQuick` flag picks
 * the icon and the description and is passed on as `isCompressed`, so what the user reads matches
 * how the files are sent.
 */
import Vexel, { memo, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import Icon from '../../ui/Icon';

type OwnProps = {
  isQuick?: boolean;
  /** There is no other drop target, so this one has a general text. */
  isGeneric?: boolean;
  onDrop: (transfer: DataTransfer, isCompressed: boolean) => void;
};

const DropTarget = ({ isQuick = false, isGeneric, onDrop }: OwnProps) => {
  const translate = useTranslateFunction();
  const [isHovered, setIsHovered] = useState(false);

  const handleDragLeave = useStableCallback((event: DragEvent & { readonly currentTarget: HTMLElement }) => {
    // The browser also fires this event when the pointer moves onto the icon or a text inside the
    // zone. Only a target outside ends the hover, and so does null, for which `contains` returns
    // false.
    if (!event.currentTarget.contains(event.relatedTarget as Node | null)) setIsHovered(false);
  });

  const handleDrop = useStableCallback((event: DragEvent) => {
    event.preventDefault();
    event.stopPropagation();
    setIsHovered(false);
    if (event.dataTransfer) onDrop(event.dataTransfer, isQuick);
  });

  return (
    <div
      className={joinClassNames('DropTarget', isHovered && 'hovered')}
      data-dropzone
      onDragEnter={() => setIsHovered(true)}
      onDragLeave={handleDragLeave}
      onDrop={handleDrop}
    >
      <Icon name={isQuick ? 'photo' : 'document'} />
      <div className="target-title">{translate('Drop files here to send them')}</div>
      {!isGeneric && (
        <div className="target-description">{translate(isQuick ? 'in a quick way' : 'without compression')}</div>
      )}
    </div>
  );
};

export default memo(DropTarget);
