/*
 * Fills the place of an empty or failed list with a short text, and optionally with a description
 * and a button for another attempt. The text is also announced when the component is mounted,
 * since its appearance alone isn't noticed by everyone.
 */
import Vexel, { memo, useMountEffect, useOpenCloseTransition, useTranslateFunction } from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import Button from '../ui/Button';
import { announce } from '../ui/helpers/announce';
import { renderText } from './helpers/renderText';
import './NothingFound.scss';

type OwnProps = {
  text?: string;
  /** A key of the language pack. */
  description?: string;
  /** For a list that couldn't be loaded: shows a button that tries again. */
  onRetry?: () => void;
};

const NothingFound = ({ text: ownText, description, onRetry }: OwnProps) => {
  const translate = useTranslateFunction();
  // Only a missing text gets the default; an empty string is kept. The text is expected to be
  // translated already, unlike the description.
  const text = ownText ?? translate('Nothing found.');
  // The state is open from the start, so these classes serve only the appearance of the element.
  const { transitionClassNames } = useOpenCloseTransition(true);
  useMountEffect(() => announce(text));

  return (
    <div
      className={joinClassNames('NothingFound', transitionClassNames, (description || onRetry) && 'with-description')}
      dir="auto"
    >
      {text}
      {description && (
        <p className="description" dir="auto">
          {renderText(translate(description), ['br'])}
        </p>
      )}
      {onRetry && (
        <Button isText size="smaller" fluid className="retry" onClick={onRetry}>
          {translate('Try again')}
        </Button>
      )}
    </div>
  );
};

export default memo(NothingFound);
