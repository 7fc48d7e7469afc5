/*
 * Renders the picture, title and subtitle at the top of the Premium offer. If both the emoji of a
 * status and its sticker set are known, the picture is that emoji, and it opens the set. The texts
 * then name the set too, unless the dialog is about a gift. In the other cases `getTexts` chooses
 * a pair of plain strings. So the title is either a string, which still has to be formatted, or
 * nodes that are ready.
 */
import logoUrl from '../../../assets/pictures/premium/PremiumLogo.svg';
import Vexel, { memo, REM, useStableCallback, useTranslateFunction, type VexelNode } from '../../../framework';
import { getActions } from '../../../global';
import { getUserFullName } from '../../../global/helpers';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppSticker, AppStickerSet, AppUser } from '../../../shared/types';
import CustomEmojiView from '../../common/customEmoji/CustomEmojiView';
import { makePressable } from '../../common/helpers/makePressable';
import { renderText, type TextFilter } from '../../common/helpers/renderText';
import Link from '../../ui/Link';

/**
 * The two status fields only count together. While the set is unknown, the header shows the logo
 * and the texts for the person.
 */
type OwnProps = {
  fromUser?: AppUser;
  toUser?: AppUser;
  isGift?: boolean;
  /**
   * Set in addition to `isGift` if the current user is the giver.
   */
  isGiftSent?: boolean;
  monthsAmount?: number;
  statusEmoji?: AppSticker;
  statusSet?: AppStickerSet;
  isPremium: boolean;
};

const EMOJI_SIZE = 8 * REM;
const TEXT_FILTERS: TextFilter[] = ['simple_markdown', 'emoji'];

/** The header of the offer. It depends on what has opened the dialog: a person's status, a gift, or a purchase. */
const PremiumHeader = (props: OwnProps) => {
  const translate = useTranslateFunction();
  const { statusEmoji, statusSet, fromUser, isGift } = props;
  const hasStatus = Boolean(statusEmoji && statusSet);
  // Only attached to elements that are rendered when `hasStatus` is true, so the emoji exists when
  // this runs.
  const openSet = useStableCallback(() => getActions().openStickerSet({ stickerSetInfo: statusEmoji!.stickerSetInfo }));

  // A gift keeps its own texts even if the giver has a status. The picture below is still the
  // emoji then.
  const [title, subtitle] = hasStatus && !isGift ? renderStatusTexts() : getTexts(translate, props);

  function renderStatusTexts(): [VexelNode, string] {
    // The name is inserted by a function, because `replace` would give `$&` and similar patterns
    // in a plain string a special meaning.
    const text = translate('lng_premium_emoji_status_title').replace('{user}', () => getUserFullName(fromUser) ?? '');
    // For example, "Ann uses {link} now" becomes "Ann uses " and " now", with the link between
    // them. A translation without the placeholder is shown whole and gets no link.
    const [before, after = ''] = text.split('{link}');
    const { title: setTitle, thumbCustomEmojiId } = statusSet!;
    return [
      <>
        {renderText(before, TEXT_FILTERS)}
        {text.includes('{link}') && (
          <Link isPrimary onClick={openSet}>
            {thumbCustomEmojiId && <CustomEmojiView documentId={thumbCustomEmojiId} />}
            {renderText(setTitle)}
          </Link>
        )}
        {renderText(after, TEXT_FILTERS)}
      </>,
      translate('ParlevoxPremiumUserStatusDialogSubtitle'),
    ];
  }

  return (
    <div className="premium-header">
      {hasStatus ? (
        <div className="status-emoji" {...{ 'aria-label': statusSet!.title, ...makePressable(openSet) }}>
          <CustomEmojiView documentId={statusEmoji!.id} size={EMOJI_SIZE} isBig />
        </div>
      ) : (
        <img className="logo" src={logoUrl} alt="" draggable={false} />
      )}
      <h2 dir="auto">{typeof title === 'string' ? renderText(title, TEXT_FILTERS) : title}</h2>
      <p dir="auto">{renderText(subtitle, TEXT_FILTERS)}</p>
    </div>
  );
};

/**
 * The first matching case wins, so the order of the checks matters.
 */
function getTexts(
  translate: TranslateFunction,
  { fromUser, toUser, isGift, isGiftSent, monthsAmount = 1, isPremium }: OwnProps,
): [title: string, subtitle: string] {
  const fromName = getUserFullName(fromUser) ?? '';
  const toName = getUserFullName(toUser) ?? '';
  // The number of months is passed twice, as an argument of the text and as a separate value.
  // Without a number it is 1.
  const describeGift = (key: string, name: string) => translate(key, [name, monthsAmount], undefined, monthsAmount);

  // Must come before `isGift`, which is also true for a sent gift. Otherwise the giver would read
  // the texts for the receiver.
  if (isGiftSent) {
    return [
      describeGift('ParlevoxPremiumUserGiftedPremiumOutboundDialogTitle', toName),
      translate('ParlevoxPremiumUserGiftedPremiumOutboundDialogSubtitle', toName),
    ];
  }
  if (isGift) {
    return [
      describeGift('ParlevoxPremiumUserGiftedPremiumDialogTitle', fromName),
      translate('ParlevoxPremiumUserGiftedPremiumDialogSubtitle', fromName),
    ];
  }
  // Also reached for a person with an emoji status whose set hasn't loaded.
  if (fromUser) {
    return [
      translate('ParlevoxPremiumUserDialogTitle', fromName),
      translate('ParlevoxPremiumUserDialogSubtitle', fromName),
    ];
  }
  // Only counts if no person is involved. A subscriber who clicks somebody's badge still reads
  // about that person.
  if (isPremium) {
    return [translate('ParlevoxPremiumSubscribedTitle'), translate('ParlevoxPremiumSubscribedSubtitle')];
  }
  return [translate('ParlevoxPremium'), translate('ParlevoxPremiumSubtitle')];
}

export default memo(PremiumHeader);
