import Vexel, { type ElementEvent, memo, useStableCallback, type VexelNode } from '../../../framework';
import { getActions } from '../../../global';
import { joinClassNames } from '../../../shared/classNames';
import { ApiMessageEntityTypes } from '../../../shared/constants';
import { ensureProtocol, getDecodedUrl, isHostEvident } from '../../../text/links/urls';
import { CUSTOM_EMOJI_SELECTOR } from '../customEmoji/customEmojiHtml';

type OwnProps = {
  url?: string;
  /** The text of the link, if there are no children. */
  text: string;
  className?: string;
  children?: VexelNode;
  isRtl?: boolean;
};

const LONG_TEXT_LENGTH = 50;
/** Elements that can hide the real host of a link inside its text. */
const COVER_SELECTOR = `${CUSTOM_EMOJI_SELECTOR}, .Spoiler--concealed`;

/** A link that somebody has sent. If its text doesn't show where it leads, a dialog asks before opening it. */
const SafeLink = ({ url, text, className = 'text-entity-link', children, isRtl }: OwnProps) => {
  const handleClick = useStableCallback((event: ElementEvent<HTMLAnchorElement>) => {
    event.preventDefault();
    const isCovered = event.currentTarget.querySelector(COVER_SELECTOR);
    const isAddressShown = !isCovered && url === text && ensureProtocol(url).endsWith(text) && isHostEvident(url);
    getActions().openUrl({ url: url!, shouldSkipModal: isAddressShown });
  });

  if (!url) return undefined;

  return (
    <a
      href={ensureProtocol(url)}
      title={getDecodedUrl(url)}
      target="_blank"
      rel="noopener noreferrer"
      className={joinClassNames(className, text.length > LONG_TEXT_LENGTH && 'long-word-break-all')}
      dir={isRtl ? 'rtl' : 'auto'}
      data-entity-type={ApiMessageEntityTypes.Url}
      onClick={handleClick}
    >
      {children || text}
    </a>
  );
};

export default memo(SafeLink);
