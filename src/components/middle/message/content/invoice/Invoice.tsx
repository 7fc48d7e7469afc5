/*
 * Draws an invoice with its title, text, optional photo and price. The photo is fetched once the
 * element comes near the viewport, and until then a skeleton of the same dimensions holds its
 * place. The photo's URL and ratio also go to the hook that colors the appendix of the message.
 * The price and the meta share the last block, whose class depends on whether there is a photo.
 */
import Vexel, {
  useIntersectionFlag,
  useMediaHashUrl,
  usePersistentRef,
  useTranslateFunction,
} from '../../../../../framework';
import { getWebDocumentHash } from '../../../../../global/helpers';
import { joinClassNames } from '../../../../../shared/classNames';
import { formatCurrency } from '../../../../../shared/formats/numberFormats';
import { renderText } from '../../../../common/helpers/renderText';
import { useAppendixColor } from '../../../../common/media/useAppendixColor';
import Skeleton from '../../../../ui/placeholders/Skeleton';
import type { ContentProps } from '../contentKind';
import './Invoice.scss';

/** A product that a bot sells, with its price. */
const Invoice = ({ message, list, isSelected, hasCustomAppendix, meta }: ContentProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const translate = useTranslateFunction();
  // The assertion relies on this component being chosen for messages with an invoice; invoices
  // with extended media are taken by an earlier kind.
  const { title, text, photo, amount, currency, isTest } = message.content.invoice!;
  const isNear = useIntersectionFlag(ref, list.observeIntersectionForLoading);
  const photoUrl = useMediaHashUrl(getWebDocumentHash(photo), !isNear);
  const { width, height } = photo?.dimensions ?? {};
  // Undefined if a side is missing or 0, which also avoids a division by zero. A photo of 640 by
  // 320 gives 2. Without a ratio the image gets no inline size, and the appendix hook works with
  // 1.
  const ratio = width && height ? width / height : undefined;

  useAppendixColor(ref, {
    shouldAffectAppendix: hasCustomAppendix,
    imageUrl: photoUrl,
    shownRatio: ratio ?? 1,
    isOwn: false,
    isSelected,
    theme: list.theme,
  });

  // The class `ends-with-meta` is set only without a photo, though the meta is rendered in both
  // cases. A test invoice adds its label right after the price.
  return (
    <div ref={ref} className="Invoice">
      {title && (
        <div className="title" dir="auto">
          {renderText(title)}
        </div>
      )}
      {text && <div dir="auto">{renderText(text, ['emoji', 'br'])}</div>}
      <div className={joinClassNames('description', photo ? 'has-image' : 'ends-with-meta')}>
        {photo && (
          <div className="invoice-image-container">
            {photoUrl ? (
              <img
                className="invoice-image"
                src={photoUrl}
                style={ratio ? `width: ${width}px; aspect-ratio: ${ratio}` : undefined}
                alt=""
                crossOrigin="anonymous"
                draggable={false}
              />
            ) : (
              <Skeleton width={width} height={height} forceAspectRatio />
            )}
          </div>
        )}
        <span className="description-text" dir={translate.isRtl ? 'rtl' : undefined}>
          {formatCurrency(amount, currency, translate.code)}
          {isTest && <span>{translate('PaymentTestInvoice')}</span>}
        </span>
        {meta}
      </div>
    </div>
  );
};

export default Invoice;
