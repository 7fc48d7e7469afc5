/*
 * Wraps the preview of the forwarded messages in a trigger that opens a menu of forwarding
 * options. The current choices arrive in the forward prop, and each item dispatches an action with
 * a fixed value, so the check marks move only when the global state passes new props down. The
 * caption options depend on a lookup of the forwarded messages.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction, type VexelNode } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { hasMessageMedia } from '../../../global/helpers';
import { selectChatMessage } from '../../../global/selectors';
import type { ForwardMessages } from '../../../global/types';
import { makePressKeyHandler } from '../../ui/helpers/pressKey';
import DropdownMenu, { type DropdownTriggerProps } from '../../ui/menus/DropdownMenu';
import MenuItem from '../../ui/menus/MenuItem';
import MenuSeparator from '../../ui/menus/MenuSeparator';

type OwnProps = {
  forward: ForwardMessages;
  /** The element that opens the menu when it's clicked. */
  children: VexelNode;
};

type StateProps = { hasCaptions: boolean };

/** The menu with options for forwarded messages, such as hiding their authors. */
const ForwardMenu = ({ forward, children, hasCaptions }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // Undefined flags count as false, so senders and captions are marked as shown until the user
  // hides them.
  const { messageIds = [], noAuthors, noCaptions } = forward;
  const isSingle = messageIds.length === 1;

  // A div can't be focused or pressed with the keyboard by itself, so the tabIndex and the key
  // handler add what a button would have.
  const renderTrigger = useStableCallback(({ onTrigger, isOpen }: DropdownTriggerProps) => (
    // biome-ignore lint/a11y/useSemanticElements: a button can't contain the lines of a message
    <div
      className="forward-trigger"
      role="button"
      tabIndex={0}
      aria-haspopup="menu"
      aria-expanded={isOpen}
      onClick={onTrigger}
      onKeyDown={makePressKeyHandler(onTrigger)}
      onContextMenu={(event: MouseEvent) => {
        // Keeps the browser's own context menu from appearing together with this one.
        event.preventDefault();
        onTrigger();
      }}
    >
      {children}
    </div>
  ));

  // Each option is a pair of items that get opposite values of isChosen, so exactly one of them is
  // checked. With noCaptions undefined, the item that shows captions is checked and the one that
  // hides them gets the class not-chosen. Choosing the checked item again just sets the same
  // value.
  function renderChoice(isChosen: boolean, langKey: string, onClick: () => void) {
    return (
      <MenuItem icon="check" className={isChosen ? undefined : 'not-chosen'} onClick={onClick}>
        {translate(langKey)}
      </MenuItem>
    );
  }

  const { setForwardNoAuthors, setForwardNoCaptions, changeForwardRecipient } = getActions();
  return (
    <DropdownMenu className="forward-menu" positionY="bottom" trigger={renderTrigger}>
      {renderChoice(!noAuthors, isSingle ? 'ShowSendersName' : 'ShowSenderNames', () =>
        setForwardNoAuthors({ noAuthors: false }),
      )}
      {renderChoice(Boolean(noAuthors), isSingle ? 'HideSendersName' : 'HideSenderNames', () =>
        setForwardNoAuthors({ noAuthors: true }),
      )}
      {hasCaptions && <MenuSeparator />}
      {hasCaptions &&
        renderChoice(!noCaptions, isSingle ? 'ShowCaption' : 'Conversation.ForwardOptions.ShowCaption', () =>
          setForwardNoCaptions({ noCaptions: false }),
        )}
      {hasCaptions &&
        renderChoice(Boolean(noCaptions), isSingle ? 'HideCaption' : 'Conversation.ForwardOptions.HideCaption', () =>
          setForwardNoCaptions({ noCaptions: true }),
        )}
      <MenuSeparator />
      <MenuItem icon="replies" onClick={() => changeForwardRecipient()}>
        {translate('ChangeRecipient')}
      </MenuItem>
    </DropdownMenu>
  );
};

/**
 * One captioned message among many is enough to offer the caption options. Without a source chat
 * or IDs, the result is false.
 */
export default memo(
  withGlobal<OwnProps>(
    (global, { forward: { fromChatId, messageIds } }): StateProps => ({
      hasCaptions: Boolean(
        fromChatId &&
          messageIds?.some((id) => {
            // Text counts as a caption only next to media, so a plain text message doesn't
            // qualify. Neither does a message that isn't in the global state.
            const message = selectChatMessage(global, fromChatId, id);
            return message?.content.text && hasMessageMedia(message);
          }),
      ),
    }),
  )(ForwardMenu),
);
