/*
 * Offers the web app of a bot as a button whose label and address come from the bot's menu button.
 * A press passes the address on with the chat and thread.
 */
import Vexel, { memo, useGetterState } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectUserFullInfo } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { renderText } from '../../common/helpers/renderText';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import './BotWebAppButton.scss';

type OwnProps = {
  chatId: string;
  threadId: number;
  getHtml: () => string;
  isDisabled: boolean;
};
type StateProps = { text?: string; url?: string };

/** Opens the web app of the chat's bot. The label is hidden when the user types. */
const BotWebAppButton = ({ chatId, threadId, getHtml, isDisabled, text, url }: OwnProps & StateProps) => {
  // An empty input opens the label, unless the button is disabled. The name for screen readers
  // stays the same in both states.
  const isOpen = useGetterState(() => !getHtml(), [getHtml]) && !isDisabled;
  // The text and the address are both required, since a button without either couldn't be labelled
  // or opened.
  if (!url || !text) return undefined;

  return (
    <Button
      className={joinClassNames('BotWebAppButton', isOpen && 'open')}
      size="smaller"
      pill
      fluid
      disabled={isDisabled}
      ariaLabel={text}
      onClick={() => getActions().callAttachBot({ chatId, threadId, url })}
    >
      <Icon name="webapp" />
      <span className="web-app-name">{renderText(text)}</span>
    </Button>
  );
};

/**
 * Any other type of menu button gives an empty object, so the component renders nothing.
 */
export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    const menuButton = selectUserFullInfo(global, chatId)?.botInfo?.menuButton;
    return menuButton?.type === 'webApp' ? { text: menuButton.text, url: menuButton.url } : {};
  })(BotWebAppButton),
);
