import Vexel, { memo, useOpenCloseTransition, useTranslateFunction } from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import { renderText } from './helpers/renderText';
import './NothingFound.scss';

type OwnProps = {
  text?: string;
  /** A key of the language pack. */
  description?: string;
};

const NothingFound = ({ text, description }: OwnProps) => {
  const translate = useTranslateFunction();
  const { transitionClassNames } = useOpenCloseTransition(true);

  return (
    <div className={joinClassNames('NothingFound', transitionClassNames, description && 'with-description')} dir="auto">
      {text ?? translate('Nothing found.')}
      {description && (
        <p className="description" dir="auto">
          {renderText(translate(description), ['br'])}
        </p>
      )}
    </div>
  );
};

export default memo(NothingFound);
