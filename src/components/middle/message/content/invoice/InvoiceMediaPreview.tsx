/*
 * Draws the locked media of an invoice as a blurred thumbnail with its duration and price, and
 * opens the payment on a click or key press. While the app is connected, a timer keeps asking for
 * the media of this message. The size comes from `measureLockedMedia`, which the table of content
 * kinds also uses for the width, so the message and the preview agree.
 */
import Vexel, {
  REM,
  useLayoutFlags,
  useRepeatingTimer,
  useStableCallback,
  useTranslateFunction,
} from '../../../../../framework';
import { getActions, withGlobal } from '../../../../../global';
import { formatMediaDuration } from '../../../../../shared/formats/durationFormats';
import { formatCurrency } from '../../../../../shared/formats/numberFormats';
import { fitMessageMediaSize } from '../../../../common/helpers/mediaSizes';
import MediaSpoiler from '../../../../common/media/MediaSpoiler';
import { makePressKeyHandler } from '../../../../ui/helpers/pressKey';
import Icon from '../../../../ui/Icon';
import type { ContentPlace, ContentProps } from '../contentKind';
import './InvoiceMediaPreview.scss';

type StateProps = { isConnected: boolean };

const POLLING_INTERVAL_MS = 30_000;
/** The smallest side in px that leaves room for the price. */
const MIN_SIDE = 9 * REM;
/**
 * Replaces both sides as soon as one is missing or 0, since a single side gives no ratio.
 */
const UNKNOWN_SIZE = { width: 300, height: 200 };

/** The blurred preview of media that the user has to buy first. */
const InvoiceMediaPreview = ({ message, list, isForwarded, isConnected }: ContentProps & StateProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const { chatId, id } = message;
  const { amount, currency, extendedMedia } = message.content.invoice!;
  const { width, height } = measureLockedMedia({ message, isForwarded, noAvatars: list.noAvatars, isMobile });
  // An undefined interval pauses the polling while there is no connection.
  useRepeatingTimer(
    () => getActions().loadExtendedMedia({ chatId, ids: [id] }),
    isConnected ? POLLING_INTERVAL_MS : undefined,
  );

  const buy = useStableCallback(() => getActions().openInvoice({ chatId, messageId: id, isExtendedMedia: true }));

  // The element is a div, so it needs a tab index and a key handler to work like a button. The
  // spoiler has no state that would lift it, and the thumbnail under it is optional. A duration of
  // 0 shows no label, just like a missing one.
  return (
    // biome-ignore lint/a11y/useSemanticElements: a button can't hold what covers the media
    <div
      className="InvoiceMediaPreview media-inner"
      style={`aspect-ratio: ${width} / ${height}`}
      role="button"
      tabIndex={0}
      onClick={buy}
      onKeyDown={makePressKeyHandler(buy)}
    >
      <MediaSpoiler isVisible thumbDataUri={extendedMedia!.thumbnail?.dataUri} width={width} height={height} />
      {Boolean(extendedMedia!.duration) && (
        <div className="message-media-duration">{formatMediaDuration(extendedMedia!.duration!)}</div>
      )}
      <div className="buy" dir="auto">
        <Icon name="lock" />
        {translate('Checkout.PayPrice', formatCurrency(amount, currency, translate.code))}
      </div>
    </div>
  );
};

/**
 * Throws for an invoice without extended media, so callers have to check for it first, as the
 * `lockedMedia` kind does in its `isIn`.
 */
export function measureLockedMedia({ message, isForwarded, noAvatars, isMobile }: ContentPlace) {
  const { width, height } = message.content.invoice!.extendedMedia!;
  const size = fitMessageMediaSize({
    ...(width && height ? { width, height } : UNKNOWN_SIZE),
    fromOwnMessage: message.isOutgoing,
    asForwarded: isForwarded,
    noAvatars,
    isMobile,
  });
  // Each side is raised on its own, which can change the ratio of very flat or narrow media. With
  // a `REM` of 16 the minimum is 144, so 300 by 100 becomes 300 by 144.
  return { width: Math.max(size.width, MIN_SIDE), height: Math.max(size.height, MIN_SIDE) };
}

/**
 * Every connection state other than ready counts as not connected.
 */
export default withGlobal<ContentProps>(
  (global): StateProps => ({ isConnected: global.connectionState === 'connectionStateReady' }),
)(InvoiceMediaPreview);
