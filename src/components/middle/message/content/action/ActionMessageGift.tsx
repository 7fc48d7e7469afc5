/*
 * Renders the card for a gifted subscription or for a gift code, with a sticker, a title, two
 * kinds of text and a button. `isGiftCode` selects both the texts and what a click opens: the
 * premium dialog for a gift, or the check of the code. The selector picks the sticker by the
 * number of months and looks up the channel, if the action names one.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../../../framework';
import { getActions, withGlobal } from '../../../../../global';
import { getChatTitle } from '../../../../../global/helpers';
import { selectCanPlayAnimatedEmojis, selectChat, selectPremiumGiftSticker } from '../../../../../global/selectors';
import type { TranslateFunction } from '../../../../../shared/translateFunction';
import type { AppChat, AppMessage, AppMessageAction, AppSticker } from '../../../../../shared/types';
import { renderText } from '../../../../common/helpers/renderText';
import StickerIcon from '../../../../common/stickers/StickerIcon';
import Button from '../../../../ui/Button';

type OwnProps = {
  message: AppMessage;
  /** The gift or prize still has to be redeemed with a code. */
  isGiftCode: boolean;
};

type StateProps = {
  sticker?: AppSticker;
  canPlay: boolean;
  /** The channel that gives the prize. */
  targetChat?: AppChat;
};

/**
 * The box around the sticker keeps this height even while there is no sticker, so the text below
 * doesn't move when one appears.
 */
const STICKER_SIZE_PX = 150;

const ActionMessageGift = ({ message, isGiftCode, sticker, canPlay, targetChat }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // The parent renders this card only after it has read the action's text, so the action is
  // present.
  const action = message.content.action!;
  const { title, lines } = isGiftCode
    ? describeGiftCode(translate, action, targetChat)
    : describeGift(translate, action);

  // The button has no handler of its own: its click bubbles up to the outer element, which calls
  // this once.
  const open = useStableCallback(() => {
    const { chatId, id: messageId, senderId } = message;
    const { slug, months = 0, targetUserIds } = action;
    // The sender of the message is the giver, and the first target user is the receiver, who may
    // be undefined. Missing months are passed on as 0. A gift code without a slug does nothing,
    // since there is no code to check.
    if (!isGiftCode) {
      const people = { fromUserId: senderId, toUserId: targetUserIds?.[0] };
      getActions().openPremiumModal({ isGift: true, ...people, monthsAmount: months });
    } else if (slug) {
      getActions().checkGiftCode({ slug, message: { chatId, messageId } });
    }
  });

  return (
    // biome-ignore lint/a11y: keyboard users have the button inside
    <div className="action-message-gift" onClick={open}>
      <div style={`height: ${STICKER_SIZE_PX}px`}>
        {sticker && (
          <StickerIcon key={message.id} sticker={sticker} size={STICKER_SIZE_PX} play={canPlay} noLoop nonInteractive />
        )}
      </div>
      <strong dir="auto">{title}</strong>
      {lines.map((line) => (
        <span className="action-message-subtitle" dir="auto">
          {renderText(line, ['simple_markdown'])}
        </span>
      ))}
      <Button className="action-message-button" size="tiny" color="translucent-white" pill fluid noFastClick>
        {translate(isGiftCode ? 'BoostingReceivedGiftOpenBtn' : 'ActionGiftPremiumView')}
      </Button>
    </div>
  );
};

/**
 * The duration is translated first and then inserted into the sentence, so with 3 months the
 * subtitle receives the finished phrase for 3 months.
 */
function describeGift(translate: TranslateFunction, { months }: AppMessageAction) {
  return {
    title: translate('ActionGiftPremiumTitle'),
    lines: [translate('ActionGiftPremiumSubtitle', translate('Months', months, 'i'))],
  };
}

function describeGiftCode(translate: TranslateFunction, action: AppMessageAction, targetChat: AppChat | undefined) {
  const { isUnclaimed, isGiveaway, months } = action;
  const originKey = isUnclaimed ? 'BoostingReceivedPrizeFrom' : 'BoostingYouHaveUnclaimedPrize';
  // If the chat isn't known, a general translated word takes the place of its title, so the
  // sentence has no gap.
  const chatTitle = targetChat ? getChatTitle(translate, targetChat) : translate('AccDescrChannel');
  return {
    title: translate(isUnclaimed ? 'BoostingUnclaimedPrize' : 'BoostingCongratulations'),
    lines: [
      translate(isGiveaway ? 'BoostingReceivedGiftFrom' : originKey, chatTitle),
      translate('BoostingUnclaimedPrizeDuration', translate('Months', months, 'i')),
    ],
  };
}

export default memo(
  withGlobal<OwnProps>((global, { message }): StateProps => {
    // Without a `targetChatId`, no chat is looked up, and the card falls back to the general word.
    const { months, targetChatId } = message.content.action!;
    return {
      sticker: selectPremiumGiftSticker(global, months),
      canPlay: selectCanPlayAnimatedEmojis(global),
      targetChat: targetChatId ? selectChat(global, targetChatId) : undefined,
    };
  })(ActionMessageGift),
);
