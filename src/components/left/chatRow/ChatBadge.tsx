import Vexel, { memo } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { formatIntegerCompact } from '../../../shared/formats/numberFormats';
import type { AppChat } from '../../../shared/types';
import RollingCounter from '../../ui/counters/RollingCounter';
import Icon from '../../ui/Icon';
import RevealTransition from '../../ui/transitions/RevealTransition';
import { getChatBadge } from './chatBadgeParts';
import './ChatBadge.scss';

type OwnProps = { chat: AppChat; isPinned?: boolean; isMuted?: boolean };

const ICONS = { reaction: 'heart', mention: 'mention', pinned: 'pin-badge' } as const;
const LABELS = { reaction: 'New reaction', mention: 'New mention', pinned: 'Pinned' };

/** Tells at the end of a row what waits in the chat. */
const ChatBadge = ({ chat, isPinned, isMuted: isChatMuted }: OwnProps) => {
  const { parts, unreadCount, isMuted } = getChatBadge(chat, { isPinned, isMuted: isChatMuted });

  return (
    <RevealTransition className="ChatBadge-transition" isOpen={parts.length > 0}>
      {parts.map((part) => (
        <div
          key={part}
          className={joinClassNames('ChatBadge', part, isMuted && part !== 'mention' && 'muted')}
          role="img"
          aria-label={part === 'unread' ? `${unreadCount || ''} unread`.trim() : LABELS[part]}
        >
          {part !== 'unread' && <Icon name={ICONS[part]} />}
          {part === 'unread' && unreadCount > 0 && <RollingCounter text={formatIntegerCompact(unreadCount)} />}
        </div>
      ))}
    </RevealTransition>
  );
};

export default memo(ChatBadge);
