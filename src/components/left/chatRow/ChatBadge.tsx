/*
 * Turns the parts of a badge into small labelled elements inside a transition. The caller supplies
 * the parts and the count, and this component chooses the icon, the number, the label and the
 * muted look of each part. The end of a row shows all the parts, while the avatar uses the compact
 * form with a single one.
 */
import Vexel, { useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { formatIntegerCompact } from '../../../shared/formats/numberFormats';
import RollingCounter from '../../ui/counters/RollingCounter';
import Icon from '../../ui/Icon';
import RevealTransition from '../../ui/transitions/RevealTransition';
import { type Badge, getMostImportantPart } from './chatBadgeParts';
import './ChatBadge.scss';

type OwnProps = Badge & {
  className?: string;
  isHidden?: boolean;
  /** Only shows the most important part, where there is little room. */
  isCompact?: boolean;
};

/**
 * The parts 'unread' and 'unopened' have no icon.
 */
const ICONS = { reaction: 'heart', mention: 'mention', pinned: 'pin-badge' } as const;
const LABELS = { reaction: 'New reaction', mention: 'New mention', pinned: 'Pinned', unopened: 'New topic' };

/** The badges at the end of a row, such as the number of unread messages. */
const ChatBadge = ({ parts, unreadCount, isMuted, className, isHidden, isCompact }: OwnProps) => {
  const translate = useTranslateFunction();

  // An unread part can come with a count of 0. It is then labelled 'Unread' and has no counter,
  // while a count of 3 is put into the label.
  function getLabel(part: Badge['parts'][number]) {
    if (part !== 'unread') return translate(LABELS[part]);
    return unreadCount ? translate('%d unread', unreadCount) : translate('Unread');
  }

  // The compact form takes the first part if none is picked as the most important. A mention keeps
  // its normal look even in a muted chat.
  return (
    <RevealTransition
      className={joinClassNames('ChatBadge-transition', className)}
      isOpen={!isHidden && parts.length > 0}
    >
      {(isCompact ? [getMostImportantPart(parts) ?? parts[0]] : parts).map((part) => (
        <div
          key={part}
          className={joinClassNames('ChatBadge', part, isMuted && part !== 'mention' && 'muted')}
          role="img"
          aria-label={getLabel(part)}
        >
          {part in ICONS && <Icon name={ICONS[part as keyof typeof ICONS]} />}
          {part === 'unread' && unreadCount > 0 && <RollingCounter text={formatIntegerCompact(unreadCount)} />}
        </div>
      ))}
    </RevealTransition>
  );
};

export default ChatBadge;
