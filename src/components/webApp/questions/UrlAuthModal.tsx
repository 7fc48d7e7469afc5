/*
 * Asks how a link should be opened: with the user signed in on the website, or as an ordinary
 * address. Two checkboxes hold the choice, and the one for bot messages depends on the one for
 * signing in. Confirming turns them into one of two accept actions or a plain new window, and then
 * closes the dialog.
 */
import Vexel, { memo, useDeferredEffect, useState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getUserFullName } from '../../../global/helpers';
import { selectTabRecord, selectUser } from '../../../global/selectors';
import type { TabState } from '../../../global/types';
import { ensureProtocol } from '../../../text/links/urls';
import { renderText } from '../../common/helpers/renderText';
import Checkbox from '../../ui/choices/Checkbox';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import { freezeWhenClosed } from '../../ui/helpers/freezeWhenClosed';

type OwnProps = { isOpen: boolean };
type StateProps = { urlAuth?: TabState['urlAuth']; currentUserName?: string; botName?: string };

/** Asks whether a website may sign the user in, and whether its bot may send messages. */
const UrlAuthModal = ({ isOpen, urlAuth, currentUserName, botName }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isLoginChecked, setIsLoginChecked] = useState(true);
  const [isWriteChecked, setIsWriteChecked] = useState(true);

  // Used for the reset and for the login checkbox. Clearing the login also clears the write
  // permission, whose box is then disabled, so write access can't stay ticked without a login.
  // Ticking the login again ticks both.
  function setBoth(isChecked: boolean) {
    setIsLoginChecked(isChecked);
    setIsWriteChecked(isChecked);
  }
  // A new request starts with both boxes ticked, whatever was chosen for the last one.
  useDeferredEffect(() => setBoth(true), [urlAuth]);
  if (!urlAuth) return undefined;

  const { url, button, request } = urlAuth;
  const { domain, shouldRequestWriteAccess } = request;

  function open() {
    const { acceptBotUrlAuth, acceptLinkUrlAuth, closeUrlAuthModal } = getActions();
    // The checkbox alone isn't enough, because it starts ticked even when the website didn't ask
    // for write access and the box isn't shown.
    const isWriteAllowed = Boolean(shouldRequestWriteAccess && isWriteChecked);
    // Without a login, the address opens directly and neither accept action runs. The protocol is
    // needed because the browser would treat an address without one as a path inside the client.
    // With a login, `button` decides between the action for a bot's button and the one for a link.
    if (!isLoginChecked) window.open(ensureProtocol(url), '_blank', 'noopener');
    else if (button) acceptBotUrlAuth({ isWriteAllowed });
    else acceptLinkUrlAuth({ isWriteAllowed });
    // All three ways end here, so the dialog also closes after a plain opening.
    closeUrlAuthModal();
  }

  return (
    <ConfirmPrompt
      isOpen={isOpen}
      title={translate('OpenUrlTitle')}
      confirmLabel={translate('OpenUrlTitle')}
      confirmHandler={open}
      onClose={() => getActions().closeUrlAuthModal()}
    >
      <p>{renderText(translate('OpenUrlAlert2', url), ['links'])}</p>
      <Checkbox
        className="dialog-checkbox"
        label={renderText(translate('Conversation.OpenBotLinkLogin', [domain, currentUserName]), ['simple_markdown'])}
        checked={isLoginChecked}
        onCheck={setBoth}
      />
      {shouldRequestWriteAccess && (
        <Checkbox
          className="dialog-checkbox"
          label={renderText(translate('Conversation.OpenBotLinkAllowMessages', botName), ['simple_markdown'])}
          checked={isWriteChecked}
          disabled={!isLoginChecked}
          onCheck={setIsWriteChecked}
        />
      )}
    </ConfirmPrompt>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { isOpen }): StateProps => {
    const { urlAuth } = selectTabRecord(global);
    if (!isOpen || !urlAuth) return {};
    // The default value keeps the argument a string when `currentUserId` is undefined.
    const nameOf = (userId = '') => getUserFullName(selectUser(global, userId));
    return { urlAuth, currentUserName: nameOf(global.currentUserId), botName: nameOf(urlAuth.request.botId) };
  })(freezeWhenClosed(UrlAuthModal)),
);
