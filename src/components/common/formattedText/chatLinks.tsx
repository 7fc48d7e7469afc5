import Vexel, { useStableCallback, type VexelNode } from '../../../framework';
import { getActions } from '../../../global';
import { joinClassNames } from '../../../shared/classNames';
import type { AppMessage } from '../../../shared/types';
import Link from '../../ui/Link';

type LinkProps = { className?: string; children: VexelNode };

/** A link that opens a group, a channel or a private chat. */
export const ChatLink = ({ chatId, className, children }: LinkProps & { chatId: string }) => {
  const open = useStableCallback((event: MouseEvent) => {
    // The text around the link may have a click handler that joins a voice chat.
    event.stopPropagation();
    getActions().openChat({ id: chatId });
  });

  return (
    <Link className={joinClassNames('ChatLink', className)} onClick={open}>
      {children}
    </Link>
  );
};

/** A link that joins a voice chat. */
export const GroupCallLink = ({
  call,
  className,
  children,
}: LinkProps & { call: { id: string; accessHash: string } }) => {
  const join = useStableCallback(() => getActions().requestMasterAndJoinGroupCall(call));

  return (
    <Link className={joinClassNames('GroupCallLink', className)} onClick={join}>
      {children}
    </Link>
  );
};

export const MessageLink = ({ message, className, children }: LinkProps & { message: AppMessage }) => {
  const focus = useStableCallback(() => {
    getActions().focusMessage({ chatId: message.chatId, messageId: message.id });
  });

  return (
    <Link className={joinClassNames('MessageLink', className)} onClick={focus}>
      {children}
    </Link>
  );
};
