/*
 * Shows a channel's boost level and lets the user apply a boost to it. The component gets its data
 * from the tab's `boostModal` state and shows a loading screen until the status and the chat are
 * there. `handleBoost` decides what a click leads to: applying at once, or a prompt about
 * replacing a boost, waiting or subscribing. `pickBoostToReplace` is used both in the state
 * mapping and in the component, so the channel shown in the replace prompt is the one whose boost
 * is really moved.
 */
import Vexel, { memo, useBooleanState, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getChatTitle } from '../../../global/helpers';
import { selectChat, selectIsCurrentUserPremium, selectTabRecord } from '../../../global/selectors';
import type { PremiumTabState } from '../../../global/types';
import { formatTimeUntil } from '../../../shared/formats/durationFormats';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppChat } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { renderText } from '../../common/helpers/renderText';
import AnswerButton from '../../ui/dialogs/AnswerButton';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import Modal from '../../ui/dialogs/Modal';
import { freezeWhenClosed } from '../../ui/helpers/freezeWhenClosed';
import Icon from '../../ui/Icon';
import ProgressWithBadge from '../../ui/ProgressWithBadge';
import Loading from '../../ui/placeholders/Loading';
import { describeBoosts, pickBoostToReplace } from './boostTexts';
import './BoostModal.scss';

type OwnProps = { isOpen: boolean };
type StateProps = {
  info?: PremiumTabState['boostModal'];
  chat?: AppChat;
  /** The channel that would lose the boost. */
  boostedChat?: AppChat;
  isCurrentUserPremium: boolean;
};

/** Lets the user boost a channel, which raises its level. */
const BoostModal = ({ isOpen, info, chat, boostedChat, isCurrentUserPremium }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isReplacePromptOpen, openReplacePrompt, closeReplacePrompt] = useBooleanState();
  const [isCooldownPromptOpen, openCooldownPrompt, closeCooldownPrompt] = useBooleanState();
  // While this prompt is open, the main dialog is hidden. Dismissing the prompt closes everything,
  // and the flag is reset only after the closing animation, so the main dialog doesn't flash up in
  // between.
  const [isPremiumPromptOpen, openPremiumPrompt, closePremiumPrompt] = useBooleanState();

  // `info` is missing when the tab has no boost dialog, and these values are undefined then.
  const { chatId, boostStatus, myBoosts, isApplying } = info ?? {};
  // Undefined if the user has no boosts, or if all of them are already at this channel. The main
  // button then says OK and not Boost.
  const boost = pickBoostToReplace(myBoosts, chatId);
  const chatTitle = chat ? getChatTitle(translate, chat) : '';
  // Stays falsy while the status or the chat is missing, which selects the loading screen below.
  const texts = boostStatus && chat && describeBoosts(translate, chatTitle, boostStatus);

  const close = useStableCallback(() => getActions().closeBoostModal());

  const apply = useStableCallback(() => {
    // Also called directly for a free boost, when the prompt isn't open and closing it changes
    // nothing.
    closeReplacePrompt();
    if (!boost || !chatId) return;
    // The slot identifies which of the user's boosts is used. If it was at another channel, it is
    // taken away there.
    getActions().applyBoost({ chatId, slots: [boost.slot] });
  });

  const handleBoost = useStableCallback(() => {
    // The order matters. The cooldown is checked before the replace prompt, so nobody confirms a
    // replacement that has to wait. A free boost without a cooldown passes all the checks and is
    // applied without a question.
    if (!boost) {
      // A Premium user without a usable boost can do nothing more here, so the button just closes
      // the dialog. Others are told that they need Premium.
      if (isCurrentUserPremium) close();
      else openPremiumPrompt();
    } else if ((boost.cooldownUntil ?? 0) > serverNowSeconds()) {
      // `cooldownUntil` is a server time in seconds. With a value of 1000 the prompt opens at 999,
      // but no longer at 1000. A missing value counts as 0, meaning no cooldown.
      openCooldownPrompt();
    } else if (boost.chatId) {
      openReplacePrompt();
    } else {
      apply();
    }
  });

  // Used by the Premium prompt. The boost dialog is closed as well, so it doesn't stay open behind
  // the Premium one.
  const subscribe = useStableCallback(() => {
    getActions().openPremiumModal();
    close();
  });

  return (
    <>
      <Modal
        className="BoostModal"
        isOpen={isOpen && !isPremiumPromptOpen}
        title={texts ? renderText(texts.title) : translate('Loading')}
        hasCloseButton
        onClose={close}
      >
        {texts ? (
          <>
            <ProgressWithBadge {...texts.progress} floatingBadgeIcon="boost" />
            <p className="description">{renderText(texts.description, ['simple_markdown', 'emoji'])}</p>
            <div className="dialog-buttons">
              <AnswerButton disabled={isApplying || (isCurrentUserPremium && !myBoosts?.length)} onClick={handleBoost}>
                {boost ? (
                  <>
                    <Icon name="boost" />
                    {translate(boostStatus!.hasMyBoost ? 'BoostingBoostAgain' : 'ChannelBoost.BoostChannel')}
                  </>
                ) : (
                  translate('OK')
                )}
              </AnswerButton>
              <AnswerButton onClick={close}>{translate('Cancel')}</AnswerButton>
            </div>
          </>
        ) : (
          <Loading />
        )}
      </Modal>
      <ConfirmPrompt
        className="BoostModal-replace"
        isOpen={isReplacePromptOpen && Boolean(boostedChat)}
        confirmLabel={translate('Replace')}
        confirmHandler={apply}
        onClose={closeReplacePrompt}
      >
        <div className="replaced-chats">
          <div className="replaced-chat">
            <Avatar peer={boostedChat} size="large" />
            <Icon name="boostcircle" />
          </div>
          <Icon name="next" />
          <Avatar peer={chat} size="large" />
        </div>
        <p>
          {boostedChat &&
            renderText(translate('ChannelBoost.ReplaceBoost', [getChatTitle(translate, boostedChat), chatTitle]), [
              'simple_markdown',
              'emoji',
            ])}
        </p>
      </ConfirmPrompt>
      <ConfirmPrompt
        isOpen={isCooldownPromptOpen && Boolean(boost?.cooldownUntil)}
        title={translate('ChannelBoost.Error.BoostTooOftenTitle')}
        confirmLabel={translate('OK')}
        isOnlyConfirm
        confirmHandler={closeCooldownPrompt}
        onClose={closeCooldownPrompt}
      >
        {renderText(
          translate(
            'ChannelBoost.Error.BoostTooOftenText',
            formatTimeUntil(translate, serverNowSeconds(), boost?.cooldownUntil ?? 0),
          ),
          ['simple_markdown', 'emoji'],
        )}
      </ConfirmPrompt>
      <ConfirmPrompt
        isOpen={isOpen && isPremiumPromptOpen}
        title={translate('PremiumNeeded')}
        confirmLabel={translate('Common.Yes')}
        confirmHandler={subscribe}
        onClose={close}
        onCloseAnimationEnd={closePremiumPrompt}
      >
        {renderText(translate('PremiumNeededForBoosting'), ['simple_markdown', 'emoji'])}
      </ConfirmPrompt>
    </>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const info = selectTabRecord(global).boostModal;
    const isCurrentUserPremium = selectIsCurrentUserPremium(global);
    // Without a dialog there is no channel to look up. The component still needs the Premium flag,
    // which is a required prop.
    if (!info) return { isCurrentUserPremium };
    // A free boost has no `chatId`. Then `boostedChat` is undefined, and the replace prompt can't
    // open.
    const boostedChatId = pickBoostToReplace(info.myBoosts, info.chatId)?.chatId;
    return {
      info,
      chat: selectChat(global, info.chatId),
      boostedChat: boostedChatId ? selectChat(global, boostedChatId) : undefined,
      isCurrentUserPremium,
    };
  })(freezeWhenClosed(BoostModal)),
);
