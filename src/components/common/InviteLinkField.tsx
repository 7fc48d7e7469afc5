/*
 * Displays a link in a read-only field with controls for copying, sharing and revoking it. The
 * field, the copy button and the menu item share one copy function, which also shows the
 * notification. Sharing hands the link to a global action as a draft, while revoking is left
 * entirely to the parent.
 */
import Vexel, { memo, useLayoutFlags, useStableCallback, useTranslateFunction } from '../../framework';
import { getActions } from '../../global';
import Button from '../ui/Button';
import IconButton from '../ui/IconButton';
import DropdownMenu, { DropdownTrigger, type DropdownTriggerProps } from '../ui/menus/DropdownMenu';
import MenuItem from '../ui/menus/MenuItem';
import { copyText } from './helpers/copyText';
import './InviteLinkField.scss';

type OwnProps = {
  link: string;
  /** A key of the language pack. */
  title?: string;
  /**
   * Blocks copying and sharing. Revoking stays possible, as its menu item ignores this flag.
   */
  isDisabled?: boolean;
  className?: string;
  /** Adds a button that sends the link to a chat of the user's choice. */
  withShare?: boolean;
  /** If set, a menu offers to revoke the link. */
  onRevoke?: () => void;
};

/** Shows a link that the user can share. A click copies it. */
const InviteLinkField = ({
  link,
  title = 'InviteLink.InviteLink',
  isDisabled,
  className,
  withShare,
  onRevoke,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();

  // The flag is checked here as well as on the buttons, because the text field isn't disabled and
  // still receives clicks.
  const copy = useStableCallback(() => {
    if (!isDisabled) copyText(link, translate('LinkCopied'));
  });

  // The link becomes the text of a draft, so nothing is sent by this click itself.
  const share = useStableCallback(() => getActions().openChatWithDraft({ text: link }));

  // The menu passes in the props that connect the trigger with it, so they have to be spread onto
  // the button. The label is needed because the trigger has no text of its own here.
  const renderMenuTrigger = (props: DropdownTriggerProps) => (
    <DropdownTrigger {...props} ariaLabel={translate('AccDescrOpenMenu2')} ripple={!isMobile} />
  );

  return (
    <div className={className}>
      <p className="InviteLinkField__title">{translate(title)}</p>
      <div className="InviteLinkField input-group">
        <input className="form-control" value={link} readOnly dir="ltr" aria-label={translate(title)} onClick={copy} />
        <div className="InviteLinkField__actions">
          {onRevoke ? (
            <DropdownMenu trigger={renderMenuTrigger} positionX="right">
              <MenuItem icon="copy" disabled={isDisabled} onClick={copy}>
                {translate('Copy')}
              </MenuItem>
              <MenuItem icon="delete" destructive onClick={onRevoke}>
                {translate('RevokeButton')}
              </MenuItem>
            </DropdownMenu>
          ) : (
            <IconButton icon="copy" disabled={isDisabled} ariaLabel={translate('Copy')} onClick={copy} />
          )}
        </div>
      </div>
      {withShare && (
        <Button size="smaller" disabled={isDisabled} onClick={share}>
          {translate('FolderLinkScreen.LinkActionShare')}
        </Button>
      )}
    </div>
  );
};

export default memo(InviteLinkField);
