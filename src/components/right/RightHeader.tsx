import Vexel, { useTranslateFunction } from '../../framework';
import type { RightColumnContent } from '../../shared/enums';
import Button from '../ui/Button';
import Icon from '../ui/Icon';
import Transition from '../ui/transitions/Transition';
import { RIGHT_CONTENTS, type RightContentProps } from './contents';
import './RightHeader.scss';

type OwnProps = RightContentProps & {
  content: RightColumnContent;
  isMobile: boolean;
  shouldSkipTransition: boolean;
};

const RightHeader = ({ content, isMobile, shouldSkipTransition, ...props }: OwnProps) => {
  const translate = useTranslateFunction();
  const isWayBack = isMobile || RIGHT_CONTENTS[content]?.isStep;

  function renderTitle(isShown: boolean, _isFrom: boolean, key: number) {
    const { title: Title, tools: Tools } = RIGHT_CONTENTS[key as RightColumnContent] ?? {};
    const isActive = props.isActive && isShown;
    return (
      <div className="right-header-title">
        {typeof Title === 'string' ? <h3>{translate(Title)}</h3> : Title && <Title {...props} isActive={isActive} />}
        {Tools && <Tools {...props} isActive={isActive} />}
      </div>
    );
  }

  return (
    <div className="RightHeader" dir={translate.isRtl ? 'rtl' : undefined}>
      <Button
        round
        size="smaller"
        color="translucent"
        ariaLabel={translate(isWayBack ? 'Common.Back' : 'Common.Close')}
        onClick={props.onClose}
      >
        <Icon name={isWayBack ? 'arrow-left' : 'close'} />
      </Button>
      <Transition name={shouldSkipTransition ? 'none' : 'slideFade'} activeKey={content} shouldCleanup>
        {renderTitle}
      </Transition>
    </div>
  );
};

export default RightHeader;
