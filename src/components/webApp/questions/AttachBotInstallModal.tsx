/*
 * Shows a confirmation with the terms for the bot whose installation is requested in the tab's
 * state. The confirm button stays disabled until the user ticks the checkbox. Confirming and
 * closing each call a global action, and the component itself keeps nothing but the state of the
 * checkbox.
 */
import Vexel, { memo, useDeferredEffect, useState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import type { AppAttachBot } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import Checkbox from '../../ui/choices/Checkbox';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import { freezeWhenClosed } from '../../ui/helpers/freezeWhenClosed';

type OwnProps = { isOpen: boolean };
type StateProps = { bot?: AppAttachBot };

const TERMS_URL = 'https://parlevox.example/mini-apps-terms';

/** Asks whether a bot may be added to the menus. */
const AttachBotInstallModal = ({ isOpen, bot }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [areTermsAccepted, setAreTermsAccepted] = useState(false);
  // The acceptance counts for one bot and one opening only. Without the reset, a tick set for one
  // bot would still enable the button for the next one.
  useDeferredEffect(() => {
    if (isOpen) setAreTermsAccepted(false);
  }, [isOpen, bot]);
  if (!bot) return undefined;

  // The extra paragraph at the end needs both flags: an inactive bot that isn't meant for the side
  // menu doesn't get it.
  const { shortName, isInactive, isForSideMenu, shouldRequestWriteAccess } = bot;
  const [start, end] = translate('lng_mini_apps_disclaimer_button').split('{link}');
  // The bot's short name is passed to every paragraph.
  const renderParagraph = (key: string) => <p>{renderText(translate(key, shortName), ['simple_markdown', 'emoji'])}</p>;

  return (
    <ConfirmPrompt
      isOpen={isOpen}
      title={translate('lng_mini_apps_disclaimer_title')}
      isConfirmDisabled={!areTermsAccepted}
      confirmHandler={() => getActions().confirmAttachBotInstall({ isWriteAllowed: shouldRequestWriteAccess })}
      onClose={() => getActions().cancelAttachBotInstall()}
    >
      {renderParagraph('lng_mini_apps_disclaimer_text')}
      <Checkbox
        className="dialog-checkbox"
        checked={areTermsAccepted}
        label={
          <>
            {start}
            <a href={TERMS_URL} target="_blank" rel="noopener noreferrer">
              {translate('lng_mini_apps_disclaimer_link')}
            </a>
            {end}
          </>
        }
        onCheck={setAreTermsAccepted}
      />
      {isInactive && isForSideMenu && renderParagraph('WebBot.Account.Desclaimer.Desc')}
    </ConfirmPrompt>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { isOpen }): StateProps => ({
      bot: isOpen ? selectTabRecord(global).requestedAttachBotInstall?.bot : undefined,
    }),
  )(freezeWhenClosed(AttachBotInstallModal)),
);
