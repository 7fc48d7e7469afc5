/*
 * Shows a trust question for the bot named in the tab's `botTrustRequest`, with wording that
 * depends on what is about to open. If the request also asks for write access, a checkbox lets the
 * user decide on that separately. The answer leaves through `markBotTrusted` or
 * `cancelBotTrustRequest`.
 */
import Vexel, { memo, useDeferredEffect, useState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getUserFullName } from '../../../global/helpers';
import { selectTabRecord, selectUser } from '../../../global/selectors';
import type { TabState } from '../../../global/types';
import type { AppUser } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import Checkbox from '../../ui/choices/Checkbox';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import { freezeWhenClosed } from '../../ui/helpers/freezeWhenClosed';

type OwnProps = { isOpen: boolean };
type StateProps = { request?: TabState['botTrustRequest']; bot?: AppUser };

/**
 * The keys are the possible values of the request's `type`, so a new type needs a text here.
 */
const TEXTS = { game: 'BotPermissionGameAlert', webApp: 'BotOpenPageMessage', botApp: 'BotWebViewStartPermission' };

/** Asks for confirmation before the first page of an unverified bot opens. */
const BotTrustModal = ({ isOpen, request, bot }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isWriteChecked, setIsWriteChecked] = useState(true);
  // Each new request starts with the box ticked, even if the user cleared it for the previous one.
  useDeferredEffect(() => setIsWriteChecked(true), [request]);
  if (!request || !bot) return undefined;

  // Write access is granted only if it was requested and the box is still ticked. The first
  // condition matters because `isWriteChecked` starts as true: without a request, no checkbox is
  // visible, and `isWriteAllowed` must be false.
  const { botId, type, shouldRequestWriteAccess } = request;
  return (
    <ConfirmPrompt
      isOpen={isOpen}
      title={translate(type === 'game' ? 'AppName' : 'BotOpenPageTitle')}
      confirmHandler={() =>
        getActions().markBotTrusted({ botId, isWriteAllowed: Boolean(shouldRequestWriteAccess && isWriteChecked) })
      }
      onClose={() => getActions().cancelBotTrustRequest()}
    >
      <p>{renderText(translate(TEXTS[type], getUserFullName(bot)), ['simple_markdown', 'emoji'])}</p>
      {shouldRequestWriteAccess && (
        <Checkbox
          className="dialog-checkbox"
          label={renderText(translate('WebApp.AddToAttachmentAllowMessages', bot.firstName), ['simple_markdown'])}
          checked={isWriteChecked}
          onCheck={setIsWriteChecked}
        />
      )}
    </ConfirmPrompt>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { isOpen }): StateProps => {
    const request = isOpen ? selectTabRecord(global).botTrustRequest : undefined;
    // The bot is looked up only if there is a request. If the user isn't found, the component
    // renders nothing.
    return { request, bot: request && selectUser(global, request.botId) };
  })(freezeWhenClosed(BotTrustModal)),
);
