/*
 * Shows the emojis of a call as one button that opens and closes an explanation with the name of
 * the other person. The translated text writes a percent sign as `%%`, so each pair is reduced
 * before rendering.
 */
import Vexel, { memo, useState, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { renderText } from '../../common/helpers/renderText';
import './KeyEmojis.scss';

type OwnProps = { emojis: string; peerName: string };

/** Emoji that represent the encryption key. If both people see the same ones, nobody is listening in. */
const KeyEmojis = ({ emojis, peerName }: OwnProps) => {
  const translate = useTranslateFunction();
  // The state lives here, so the explanation is closed again after a new mount.
  const [isOpen, setIsOpen] = useState(false);

  return (
    <button
      type="button"
      className={joinClassNames('KeyEmojis', isOpen && 'open')}
      aria-expanded={isOpen}
      onClick={() => setIsOpen(!isOpen)}
    >
      <span className="emojis">{renderText(emojis)}</span>
      {isOpen && (
        <span className="explanation">
          {renderText(translate('CallEmojiKeyTooltip', peerName).replaceAll('%%', '%'))}
        </span>
      )}
    </button>
  );
};

export default memo(KeyEmojis);
