/*
 * Shows a translated hint with a link in the place of its placeholder.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { PUBLIC_LINK_PREFIX, USERNAME_AUCTION_NAME } from '../../../shared/constants';
import SafeLink from '../formattedText/SafeLink';

/** Tells where an unavailable username can be bought. */
const NameForSale = () => {
  // If a translation lacks `{link}`, `after` is undefined and the link follows the whole text.
  const [before, after] = useTranslateFunction()('lng_username_purchase_available').split('{link}');
  return (
    <p className="hint">
      {before}
      <SafeLink url={PUBLIC_LINK_PREFIX + USERNAME_AUCTION_NAME} text={`@${USERNAME_AUCTION_NAME}`} />
      {after}
    </p>
  );
};

export default memo(NameForSale);
