/*
 * Renders a chip for one chosen item, either a peer looked up by `peerId` or a custom item given
 * as an icon with a title. The wrapper at the end reads the chat and user from the global state
 * and decides whether the peer counts as Saved Messages. The component then settles on one picture
 * and one name, and the markup uses that name for the visible text, the tooltip and the label for
 * screen readers. The chip keeps no state of its own: a press only hands `clickArg` back to the
 * parent through `onClick`.
 */
import Vexel, { memo, useTranslateFunction, type VexelNode } from '../../../framework';
import { withGlobal } from '../../../global';
import { getChatTitle, getUserFirstOrLastName, getUserFullName } from '../../../global/helpers';
import { selectChat, selectUser } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import type { AppChat, AppUser, IconName } from '../../../shared/types';
import Icon from '../../ui/Icon';
import Avatar from '../avatar/Avatar';
import { getPeerColorClass } from '../avatar/peerColorClass';
import { makePressable } from '../helpers/makePressable';
import { renderText } from '../helpers/renderText';
import './PickerSelectedItem.scss';

type OwnProps<ClickArg = unknown> = {
  peerId?: string;
  /** For items other than peers, such as a date. */
  icon?: IconName;
  title?: string;
  /** Shows only the picture. */
  isMinimized?: boolean;
  /** A click removes the item. */
  canClose?: boolean;
  /** The chip is as wide as its name. */
  fluid?: boolean;
  /** Shows the current user by name instead of as Saved Messages. */
  forceShowSelf?: boolean;
  withPeerColors?: boolean;
  className?: string;
  /** Passed to `onClick`. */
  clickArg?: ClickArg;
  onClick?: (clickArg: ClickArg) => void;
};

type StateProps = {
  chat?: AppChat;
  user?: AppUser;
  isSavedMessages?: boolean;
};

/** A chip for a selected peer or another selected item. */
const PickerSelectedItem = ({
  icon,
  title,
  isMinimized,
  canClose,
  fluid,
  withPeerColors,
  className,
  clickArg,
  onClick,
  chat,
  user,
  isSavedMessages,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // A private chat can have both records. The user wins here, and also in `getName`, so that
  // picture, colour and name describe the same peer.
  const peer = user ?? chat;

  let picture: VexelNode;
  let name: string | undefined;
  // Both `icon` and `title` are needed for a custom item, and together they win over a peer. With
  // just one of them the peer is used, and without a peer the picture and name stay undefined.
  if (icon && title) {
    name = title;
    picture = (
      <div className="item-icon">
        <Icon name={icon} />
      </div>
    );
  } else if (peer) {
    name = getName();
    picture = <Avatar peer={peer} size="small" isSavedMessages={isSavedMessages} />;
  }

  function getName() {
    if (isSavedMessages) return translate('SavedMessages');
    // `chat!` holds because `getName` is called only when `peer` is set: if there is no user, the
    // peer is the chat.
    return user ? getUserFirstOrLastName(user) || getUserFullName(user) : getChatTitle(translate, chat!);
  }

  // Without `onClick` the chip gets neither press handlers nor an `aria-label`. With it, a
  // closeable chip named Ben is labelled "Ben, " plus the translated "Remove". A minimized chip
  // shows no name, so the name moves to the tooltip.
  return (
    <div
      className={joinClassNames(
        'PickerSelectedItem',
        className,
        chat?.isForum && 'forum-avatar',
        isMinimized && 'minimized',
        canClose && 'closeable',
        fluid && 'fluid',
        withPeerColors && joinClassNames('with-peer-colors', getPeerColorClass(peer)),
      )}
      dir={translate.isRtl ? 'rtl' : undefined}
      title={isMinimized ? name : undefined}
      {...(onClick && {
        ...makePressable(() => onClick(clickArg)),
        'aria-label': canClose ? `${name}, ${translate('Remove')}` : name,
      })}
    >
      {picture}
      {!isMinimized && name && (
        <div className="item-name" dir="auto">
          {renderText(name)}
        </div>
      )}
      {canClose && (
        <div className="item-remove">
          <Icon name="close" />
        </div>
      )}
    </div>
  );
};

/**
 * The cast brings back the type parameter, which the wrappers lose, so that `clickArg` and the
 * argument of `onClick` are checked against each other.
 */
export default memo(
  withGlobal<OwnProps>((global, { peerId, forceShowSelf }): StateProps => {
    // Custom items have no peer, so nothing is looked up for them.
    if (!peerId) return {};

    const user = selectUser(global, peerId);
    return {
      chat: selectChat(global, peerId),
      user,
      isSavedMessages: Boolean(!forceShowSelf && user?.isSelf),
    };
  })(PickerSelectedItem),
) as <ClickArg>(props: OwnProps<ClickArg>) => VexelNode;
