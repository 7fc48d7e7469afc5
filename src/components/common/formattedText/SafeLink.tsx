import Vexel, { memo, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { ensureProtocol, getDecodedUrl } from '../../../text/urls';

type OwnProps = {
  url?: string;
  /** What the link shows, unless it has children. */
  text: string;
  className?: string;
  children?: VexelNode;
  isRtl?: boolean;
};

const LONG_TEXT_LENGTH = 50;

/** A link that somebody sent. It opens a window of its own, which learns nothing about this one. */
const SafeLink = ({ url, text, className = 'text-entity-link', children, isRtl }: OwnProps) => {
  if (!url) return undefined;

  return (
    <a
      href={ensureProtocol(url)}
      title={getDecodedUrl(url)}
      target="_blank"
      rel="noopener noreferrer"
      className={joinClassNames(className, text.length > LONG_TEXT_LENGTH && 'long-word-break-all')}
      dir={isRtl ? 'rtl' : 'auto'}
      data-entity-type="MessageEntityUrl"
    >
      {children || text}
    </a>
  );
};

export default memo(SafeLink);
