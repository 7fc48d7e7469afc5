import Vexel, { memo, type Signal, useGetterState, useTranslateFunction } from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import Icon from '../common/Icon';
import Button from '../ui/Button';
import './MainButton.scss';

export type MainButtonState = 'send' | 'edit';

type OwnProps = {
  state: MainButtonState;
  getHtml: Signal<string>;
  /** Something waits to be sent besides the text. */
  hasContent: boolean;
  onClick: () => void;
};

const ICONS = { send: 'send', edit: 'check' } as const;

/** Sends what is in the composer. */
const MainButton = ({ state, getHtml, hasContent, onClick }: OwnProps) => {
  const translate = useTranslateFunction();
  const hasText = useGetterState(() => Boolean(getHtml()), [getHtml]);

  return (
    <Button
      round
      color="secondary"
      className={joinClassNames('main-button', state, (hasText || hasContent) && 'ready')}
      ariaLabel={state === 'edit' ? 'Save edited message' : translate('SendMessage')}
      onClick={onClick}
    >
      <Icon key={state} name={ICONS[state]} />
    </Button>
  );
};

export default memo(MainButton);
