/*
 * Turns the state of a giveaway into a list of translated paragraphs. Two independent choices
 * shape the texts: the type of `info` tells whether the giveaway is over, and the properties of
 * `giveaway` tell whether several channels take part. A finished giveaway starts with the user's
 * result, while a running one ends with whether the user participates or why not.
 */
import { getChatTitle } from '../../../../../global/helpers';
import { selectChat } from '../../../../../global/selectors';
import type { GlobalState } from '../../../../../global/types';
import { dropFalsy } from '../../../../../shared/collections';
import { formatRelativeDateTime } from '../../../../../shared/formats/dateFormats';
import type { TranslateFunction } from '../../../../../shared/translateFunction';
import type { AppGiveaway, AppGiveawayInfo, AppGiveawayResults } from '../../../../../shared/types';

type Options = {
  giveaway: AppGiveaway | AppGiveawayResults;
  info: AppGiveawayInfo;
  /** The title of the channel that gives the prizes. */
  title: string;
  global: GlobalState;
};

/** Explains how a giveaway works and whether the user takes part. Returns one text for each paragraph. */
export function explainGiveaway(translate: TranslateFunction, { giveaway, info, title, global }: Options) {
  const { months, untilDate, prizeDescription } = giveaway;
  const isOver = info.type === 'results';
  // Results have no `quantity`, so the number of winners takes its place.
  const quantity = 'quantity' in giveaway ? giveaway.quantity : giveaway.winnersCount;
  // The texts name one channel by its title and count the rest, so three channels give 2. Results
  // have no channel list and count as 0.
  const othersCount = 'channelIds' in giveaway ? giveaway.channelIds.length - 1 : 0;
  const date = formatRelativeDateTime(translate, untilDate * 1000);
  const duration = translate('Chat.Giveaway.Info.Months', months);
  const end = isOver ? 'End' : '';

  // Three channels in a running giveaway give `BoostingGiveawayHowItWorksSubTextSeveral`; results
  // of a finished one give `BoostingGiveawayHowItWorksSubTextEnd`. Every combination needs its key
  // in the translations.
  const drawingKey = `BoostingGiveawayHowItWorksSubText${othersCount > 0 ? 'Several' : ''}${end}`;
  const drawing = translate(drawingKey, [date, quantity, title, othersCount], undefined, quantity);

  // The order here is the order of the paragraphs, and parts that don't apply are falsy and drop
  // out. The sentence about used links joins the drawing paragraph instead of starting its own,
  // and is left out when the count is 0.
  return dropFalsy([
    isOver && `**${translate(getResultKey(info))}**`,
    translate(`BoostingGiveawayHowItWorksText${end}`, [title, quantity, duration], undefined, quantity),
    prizeDescription &&
      translate('BoostingGiveawayHowItWorksIncludeText', [title, quantity, prizeDescription], undefined, quantity),
    isOver && info.activatedCount
      ? `${drawing} ${translate('BoostingGiveawayUsedLinksPlural', info.activatedCount)}`
      : drawing,
    !isOver && describeParticipation(translate, info, { title, othersCount, date, global }),
  ]);
}

function getResultKey({ isRefunded, isWinner }: AppGiveawayInfo & { type: 'results' }) {
  // A refund goes before everything else: even a winner gets the text about the canceled giveaway.
  if (isRefunded) return 'BoostingGiveawayCanceledByPayment';
  return isWinner ? 'BoostingGiveawayYouWon' : 'BoostingGiveawayYouNotWon';
}

/**
 * Gives one reason at most. The checks run from country to admin to joining date, and the first
 * that matches hides the others and the participation itself.
 */
function describeParticipation(
  translate: TranslateFunction,
  {
    disallowedCountry,
    adminDisallowedChatId,
    joinedTooEarlyDate,
    isParticipating,
  }: AppGiveawayInfo & { type: 'active' },
  { title, othersCount, date, global }: { title: string; othersCount: number; date: string; global: GlobalState },
) {
  if (disallowedCountry) return translate('BoostingGiveawayNotEligibleCountry');
  if (adminDisallowedChatId) {
    // The chat may not be in the global state; the text is then filled with undefined instead of a
    // title.
    const chat = selectChat(global, adminDisallowedChatId);
    return translate('BoostingGiveawayNotEligibleAdmin', chat && getChatTitle(translate, chat));
  }
  if (joinedTooEarlyDate) {
    return translate('BoostingGiveawayNotEligible', formatRelativeDateTime(translate, joinedTooEarlyDate * 1000));
  }

  const isAmongSeveral = othersCount > 0;
  if (isParticipating) {
    return isAmongSeveral
      ? translate('Chat.Giveaway.Info.ParticipatingMany', [title, othersCount], undefined, othersCount)
      : translate('Chat.Giveaway.Info.Participating', title);
  }
  // Reached when nothing excludes the user but the user doesn't take part yet, so the text names
  // the channels and the date.
  return isAmongSeveral
    ? translate('Chat.Giveaway.Info.NotQualifiedMany', [
        title,
        translate('Chat.Giveaway.Info.OtherChannels', othersCount),
        date,
      ])
    : translate('Chat.Giveaway.Info.NotQualified', [title, date]);
}
