/*
 * Draws the rows of buttons below a bot's message and hands a click, with the message id and the
 * button, to a single global action. The selector at the bottom reduces the tab's payment state to
 * one flag for this message. The component delays that flag before it shows a spinner on the `buy`
 * button, so a quick load causes no flicker. Labels come from `getInlineButtonText` and icons from
 * `getIcon`.
 */
import Vexel, { memo, useIsDelayElapsed, useTranslateFunction } from '../../../../framework';
import { getActions, withGlobal } from '../../../../global';
import { selectTabRecord } from '../../../../global/selectors';
import { PUBLIC_LINK_HOST_REGEX } from '../../../../shared/constants';
import type { AppKeyboardButton, AppKeyboardButtons, IconName } from '../../../../shared/types';
import { renderText } from '../../../common/helpers/renderText';
import Button from '../../../ui/Button';
import Icon from '../../../ui/Icon';
import { getInlineButtonText } from './inlineButtonText';
import './InlineButtons.scss';

type OwnProps = { messageId: number; buttons: AppKeyboardButtons };
type StateProps = { isInvoiceLoading: boolean };

/** A spinner appears if the invoice takes longer to load. */
const WAIT_DELAY_MS = 450;

/**
 * A type that is missing here yields undefined, and its button is then rendered without an icon.
 */
const ICONS: Partial<Record<AppKeyboardButton['type'], IconName>> = {
  url: 'arrow-right',
  urlAuth: 'arrow-right',
  receipt: 'cart',
  buy: 'cart',
  switchBotInline: 'share-filled',
  simpleWebView: 'webapp',
  webView: 'webapp',
};

/** The buttons that a bot has put below its message. */
const InlineButtons = ({ messageId, buttons, isInvoiceLoading }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // No delay is requested while nothing loads. The last check ends the spinner in the same render
  // in which the loading ends, whatever the hook still returns.
  const isWaitDue =
    useIsDelayElapsed([isInvoiceLoading], isInvoiceLoading ? WAIT_DELAY_MS : undefined) && isInvoiceLoading;

  return (
    <div className="InlineButtons">
      {buttons.map((row) => (
        <div className="row">
          {row.map((button) => {
            const icon = getIcon(button);
            return (
              <Button
                size="tiny"
                ripple
                disabled={button.type === 'unsupported'}
                isLoading={isWaitDue && button.type === 'buy'}
                // The button waits for the click, since a press may also be the start of a drag over the chat.
                noFastClick
                onClick={() => getActions().clickBotInlineButton({ messageId, button })}
              >
                <span className="inline-button-text">{renderText(getInlineButtonText(translate, button))}</span>
                {icon && <Icon name={icon} />}
              </Button>
            );
          })}
        </div>
      ))}
    </div>
  );
};

/**
 * Only `url` buttons are tested against the pattern, so a `urlAuth` button keeps its arrow.
 */
function getIcon(button: AppKeyboardButton) {
  // Links that open inside the messenger have no arrow.
  if (button.type === 'url' && PUBLIC_LINK_HOST_REGEX.test(button.url)) return undefined;
  return ICONS[button.type];
}

export default memo(
  withGlobal<OwnProps>((global, { messageId }): StateProps => {
    // Loading lasts from the moment the invoice of this message is set until the form has an id.
    // Without an invoice, undefined is compared with the message id, which gives false.
    const { inputInvoice, formId } = selectTabRecord(global).payment;
    return { isInvoiceLoading: inputInvoice?.messageId === messageId && !formId };
  })(InlineButtons),
);
