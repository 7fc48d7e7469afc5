/*
 * Draws a giveaway message in one of two forms: the announcement with its prizes, participants and
 * end date, or the results with the winners. The presence of `giveawayResults` in the content
 * picks the form, for the picture, the count and the sections alike. The wrapper at the end finds
 * the sender, the sticker and the animation setting in the global state. Both forms share the
 * function that lists peers and end with the button that explains the giveaway, which receives the
 * sender found here.
 */
import { LOCAL_VXS_ANIMATIONS } from '../../../../../assets/localAnimations';
import Vexel, { useTranslateFunction, type VexelNode } from '../../../../../framework';
import { getActions, withGlobal } from '../../../../../global';
import {
  selectCanPlayAnimatedEmojis,
  selectChat,
  selectForwardedSender,
  selectPremiumGiftSticker,
} from '../../../../../global/selectors';
import { getComma } from '../../../../../shared/formats/comma';
import { formatFullDateTime } from '../../../../../shared/formats/dateFormats';
import { serverNowSeconds } from '../../../../../shared/serverTime';
import type { TranslateFunction } from '../../../../../shared/translateFunction';
import type { AppGiveaway, AppGiveawayResults, AppPeer, AppSticker } from '../../../../../shared/types';
import { renderText } from '../../../../common/helpers/renderText';
import PickerSelectedItem from '../../../../common/picker/PickerSelectedItem';
import AnimatedIcon from '../../../../common/stickers/AnimatedIcon';
import StickerIcon from '../../../../common/stickers/StickerIcon';
import type { ContentProps } from '../contentKind';
import { nameCountry } from './countries';
import GiveawayExplanation from './GiveawayExplanation';
import './Giveaway.scss';

type StateProps = { sender?: AppPeer; giftSticker?: AppSticker; canPlay: boolean };

const RESULTS_ICON_SIZE = 150;
const GIFT_STICKER_SIZE = 175;

/** Announces that a channel gives subscriptions to some of its followers, or lists the winners. */
const Giveaway = ({ message, sender, giftSticker, canPlay }: ContentProps & StateProps) => {
  const translate = useTranslateFunction();
  const { giveaway, giveawayResults } = message.content;
  // At least one of the two must be set, otherwise this line throws. The content kind that shows
  // this component matches on the same two fields.
  const { untilDate } = (giveaway ?? giveawayResults)!;

  // Lists winners for results and channels for an announcement. It is created inside the component
  // because the colors depend on whether the message is outgoing, and it is handed to the two
  // section functions below. A click opens the chat of the peer.
  const renderPeers = (ids: readonly string[]) => (
    <div className="giveaway-peers">
      {ids.map((id) => (
        <PickerSelectedItem
          peerId={id}
          forceShowSelf
          fluid
          withPeerColors={!message.isOutgoing}
          clickArg={id}
          onClick={(peerId: string) => getActions().openChat({ id: peerId })}
        />
      ))}
    </div>
  );

  // The picture box has a fixed height, 150px for results and 175px otherwise, so the text below
  // keeps its place while the sticker is still undefined. The sticker plays once, and not before
  // `untilDate` has passed on the server's clock. The count next to it is the number of winners
  // for results, even if an announcement is also present, and the promised quantity otherwise.
  return (
    <div className="Giveaway" dir={translate.isRtl ? 'rtl' : undefined}>
      <div className="giveaway-picture" style={`height: ${giveawayResults ? RESULTS_ICON_SIZE : GIFT_STICKER_SIZE}px`}>
        {giveawayResults ? (
          <AnimatedIcon vxsUrl={LOCAL_VXS_ANIMATIONS.PartyPopper} size={RESULTS_ICON_SIZE} nonInteractive />
        ) : (
          giftSticker && (
            <StickerIcon
              sticker={giftSticker}
              size={GIFT_STICKER_SIZE}
              play={canPlay && untilDate < serverNowSeconds()}
              noLoop
              nonInteractive
            />
          )
        )}
        <span className="giveaway-count">x{giveawayResults?.winnersCount ?? giveaway!.quantity}</span>
      </div>
      {giveawayResults
        ? renderResults(translate, giveawayResults, renderPeers)
        : renderAnnouncement(translate, giveaway!, renderPeers)}
      <GiveawayExplanation message={message} sender={sender} />
    </div>
  );
};

type RenderPeers = (ids: readonly string[]) => VexelNode;

const renderMarkdown = (text: string) => renderText(text, ['simple_markdown', 'emoji']);

/**
 * Shows the count and the list separately, as they come from different fields: `winnersCount`
 * fills the sentence and `winnerIds` gives the peers.
 */
function renderResults(
  translate: TranslateFunction,
  { winnersCount, winnerIds }: AppGiveawayResults,
  renderPeers: RenderPeers,
) {
  return (
    <>
      <section>
        <strong>{translate('BoostingGiveawayResultsMsgWinnersSelected')}</strong>
        <p>{renderMarkdown(translate('BoostingGiveawayResultsMsgWinnersTitle', winnersCount))}</p>
      </section>
      <section>
        <strong>{translate('lng_prizes_results_winners')}</strong>
        {renderPeers(winnerIds)}
      </section>
      <section>{renderMarkdown(translate('BoostingGiveawayResultsMsgAllWinnersReceivedLinks'))}</section>
    </>
  );
}

/**
 * Builds three sections: prizes, participants and date. The extra prize and its divider appear
 * only with a `prizeDescription`; the subscriptions are listed in both cases.
 */
function renderAnnouncement(
  translate: TranslateFunction,
  { quantity, months, prizeDescription, channelIds, countries, untilDate }: AppGiveaway,
  renderPeers: RenderPeers,
) {
  const prizes = translate('BoostingGiveawayMsgPrizes', [quantity, prizeDescription], undefined, quantity);
  // Stays undefined without countries and becomes an empty string for an empty list, and both hide
  // the paragraph below. A code that isn't two capital letters appears as it is.
  const countryNames = countries?.map((code) => nameCountry(code, translate.code)).join(getComma(translate));
  // The number of months is first turned into a text of its own, which then fills the subtitle.
  // `untilDate` counts seconds while the date formatter gets milliseconds, hence the factor 1000.
  return (
    <>
      <section>
        <strong>{translate('BoostingGiveawayPrizes')}</strong>
        {prizeDescription && (
          <>
            <p>{renderMarkdown(prizes)}</p>
            <p className="giveaway-divider">{translate('BoostingGiveawayMsgWithDivider')}</p>
          </>
        )}
        <p>
          {renderMarkdown(translate('Chat.Giveaway.Info.Subscriptions', quantity))}
          <br />
          {renderMarkdown(translate('ActionGiftPremiumSubtitle', translate('Chat.Giveaway.Info.Months', months)))}
        </p>
      </section>
      <section>
        <strong>{translate('BoostingGiveawayMsgParticipants')}</strong>
        <p>{renderMarkdown(translate('BoostingGiveawayMsgAllSubsPlural', channelIds.length))}</p>
        {renderPeers(channelIds)}
        {countryNames && <p>{renderMarkdown(translate('Chat.Giveaway.Message.CountriesFrom', countryNames))}</p>}
      </section>
      <section>
        <strong>{translate('BoostingWinnersDate')}</strong>
        <p>{formatFullDateTime(untilDate * 1000, translate.code, true, translate.timeFormat)}</p>
      </section>
    </>
  );
}

/**
 * Looks for the sender in three steps: the first channel of the announcement, the sender the
 * message was forwarded from, and the chat that holds the message. Results have no `giveaway`, so
 * their search starts at the second step. A channel that isn't in the global state also falls
 * through to the next step.
 */
export default withGlobal<ContentProps>((global, { message }): StateProps => {
  const { giveaway, giveawayResults } = message.content;
  const channelId = giveaway?.channelIds[0];
  // The sticker depends on the length of the subscription, which both forms carry as `months`.
  return {
    sender:
      (channelId ? selectChat(global, channelId) : undefined) ??
      selectForwardedSender(global, message) ??
      selectChat(global, message.chatId),
    giftSticker: selectPremiumGiftSticker(global, (giveaway ?? giveawayResults)?.months),
    canPlay: selectCanPlayAnimatedEmojis(global),
  };
})(Giveaway);
