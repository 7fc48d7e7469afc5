import Vexel, { memo, type Signal, useGetterState, useTranslateFunction } from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import Button from '../ui/Button';
import Icon from '../ui/Icon';
import CustomSendMenu, { type SendingWay } from './CustomSendMenu';
import './MainButton.scss';

export type MainButtonState = 'send' | 'schedule' | 'edit';

type OwnProps = {
  state: MainButtonState;
  getHtml: Signal<string>;
  /** Something waits to be sent besides the text. */
  hasContent: boolean;
  isChatWithSelf: boolean;
  canScheduleUntilOnline: boolean;
  onClick: () => void;
  onSend: (way: SendingWay) => void;
};

const ICONS = { send: 'send', schedule: 'schedule', edit: 'check' } as const;

/** Sends what is in the composer. */
const MainButton = ({
  state,
  getHtml,
  hasContent,
  isChatWithSelf,
  canScheduleUntilOnline,
  onClick,
  onSend,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const hasText = useGetterState(() => Boolean(getHtml()), [getHtml]);
  const isReady = hasText || hasContent;

  return (
    <CustomSendMenu
      isDisabled={state !== 'send' || !isReady}
      isChatWithSelf={isChatWithSelf}
      canScheduleUntilOnline={canScheduleUntilOnline}
      onChoose={onSend}
    >
      <Button
        round
        color="secondary"
        className={joinClassNames('main-button', state, isReady && 'ready')}
        ariaLabel={state === 'edit' ? 'Save edited message' : translate('SendMessage')}
        onClick={onClick}
      >
        <Icon key={state} name={ICONS[state]} />
      </Button>
    </CustomSendMenu>
  );
};

export default memo(MainButton);
