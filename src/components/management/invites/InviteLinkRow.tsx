/*
 * Shows one invite link in a list, with a coloured icon, its state and a menu of actions. The row
 * leaves the actions to its parent through callbacks, except for copying, which it does itself.
 * The icon and the state text follow the server's time with a timer of their own, so a tick
 * renders these small parts again and not the whole row with its menu.
 */
import Vexel, {
  memo,
  useMemo,
  useRepeatingTimer,
  useRerender,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { dropFalsy } from '../../../shared/collections';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppInviteLink } from '../../../shared/types';
import { copyText } from '../../common/helpers/copyText';
import { renderText } from '../../common/helpers/renderText';
import Icon from '../../ui/Icon';
import ListItem, { type ContextMenuAction } from '../../ui/lists/ListItem';
import { getLinkColor, getLinkState } from './linkState';
import './InviteLinkRow.scss';

type OwnProps = {
  invite: AppInviteLink;
  onOpen: (invite: AppInviteLink) => void;
  onEdit: (invite: AppInviteLink) => void;
  onRevoke: (invite: AppInviteLink) => void;
  onDelete: (invite: AppInviteLink) => void;
};

/**
 * Expiry dates are compared in seconds, but the timer takes milliseconds, hence the two units.
 */
const DAY_SECONDS = 86_400;
const SECOND_MS = 1000;
const MINUTE_MS = 60 * SECOND_MS;

const InviteLinkRow = ({ invite, onOpen, onEdit, onRevoke, onDelete }: OwnProps) => {
  const translate = useTranslateFunction();
  const { link, title, isPermanent, isRevoked } = invite;

  // The menu depends on the link: a permanent one can be copied and revoked, a revoked one copied
  // and deleted, and any other copied, edited and revoked. dropFalsy removes the entry for editing
  // where the condition gives false.
  const contextActions = useMemo(
    () =>
      dropFalsy<ContextMenuAction>([
        { title: translate('Copy'), icon: 'copy', handler: () => copyText(link, translate('LinkCopied')) },
        !isPermanent && !isRevoked && { title: translate('Edit'), icon: 'edit', handler: () => onEdit(invite) },
        isRevoked
          ? { title: translate('DeleteLink'), icon: 'delete', destructive: true, handler: () => onDelete(invite) }
          : { title: translate('RevokeButton'), icon: 'delete', destructive: true, handler: () => onRevoke(invite) },
      ]),
    [translate, invite, onEdit, onRevoke, onDelete],
  );
  const open = useStableCallback(() => onOpen(invite));

  return (
    <ListItem
      className="InviteLinkRow"
      leftElement={<LinkIcon invite={invite} />}
      multiline
      narrow
      ripple
      secondaryIcon="more"
      secondaryIconLabel={translate('AccDescrOpenMenu2')}
      contextActions={contextActions}
      onClick={open}
    >
      <span className="title">{renderText(title || link.replace('https://', ''))}</span>
      <span className="subtitle">
        <LinkState invite={invite} />
      </span>
    </ListItem>
  );
};

type LinkProps = { invite: AppInviteLink };

const LinkIcon = ({ invite }: LinkProps) => (
  <span className={joinClassNames('link-icon', `link-status-icon-${getLinkColor(invite, useLinkClock(invite))}`)}>
    <Icon name="link" />
  </span>
);

const LinkState = ({ invite }: LinkProps) => <>{getLinkState(useTranslateFunction(), invite, useLinkClock(invite))}</>;

/**
 * Returns the server's time, so that the row can show how long
 * the link is valid. It updates every second on the last day.
 */
function useLinkClock({ isRevoked, expireDate = 0 }: AppInviteLink) {
  const rerender = useRerender();
  const now = serverNowSeconds();
  // A missing expiry date becomes 0 and lies in the past, so such links need no timer. Once a link
  // has expired, the next render passes undefined as the interval and the ticking ends.
  const isRunning = !isRevoked && expireDate > now;
  // With 90,000 seconds left the row updates once a minute, with 3,600 left once a second.
  const interval = expireDate - now < DAY_SECONDS ? SECOND_MS : MINUTE_MS;
  useRepeatingTimer(rerender, isRunning ? interval : undefined, true);
  return now;
}

/**
 * memo pays off only if the parent passes callbacks that stay the same between renders.
 */
export default memo(InviteLinkRow);
