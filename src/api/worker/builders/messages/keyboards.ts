/*
 * Turns the reply markup of a protocol message into the keyboard fields of an app message. Buy
 * buttons take a path of their own, because their result depends on the invoice in the message's
 * media and on whether that media is paid; other buttons are mapped from their own fields alone. A
 * kind of button that the app can't handle stays visible as unsupported, while a buy button may
 * vanish.
 */
import { dropFalsy } from '../../../../shared/collections';
import type { AppKeyboardButton, AppMessage } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { bytesToText } from '../../bytes';
import { peerIdOf } from '../../peerIds';
import { toAppName } from '../names';

/**
 * An inline markup fills only inlineButtons, and a reply markup fills only the other four fields.
 */
type Keyboard = Pick<
  AppMessage,
  'inlineButtons' | 'keyboardButtons' | 'keyboardPlaceholder' | 'isKeyboardSingleUse' | 'isKeyboardSelective'
>;

/** Links with this parameter let a user add the bot to a group, which this client doesn't offer. */
const ADD_TO_GROUP_PARAMETER = '?startgroup=';

export function toAppKeyboard(message: Api.Message, isPaidMedia: boolean): Keyboard | undefined {
  const { replyMarkup: markup, media } = message;
  // Markup of any other class ends here, as does a message without markup, because the code below
  // relies on rows.
  if (!(markup instanceof Api.ReplyKeyboardMarkup || markup instanceof Api.ReplyInlineMarkup)) return undefined;

  const receiptMessageId = media instanceof Api.MessageMediaInvoice ? media.receiptMsgId : undefined;
  // Buttons that came back as undefined are removed, but a row that loses all its buttons stays in
  // the list as an empty one.
  const rows = markup.rows.map(({ buttons }) =>
    dropFalsy(
      buttons.map((button) =>
        button instanceof Api.KeyboardButtonBuy
          ? toBuyButton(button, receiptMessageId, isPaidMedia)
          : toAppKeyboardButton(button),
      ),
    ),
  );
  // Since empty rows are kept, the number of rows doesn't tell whether there is anything to show:
  // [[]] has one row and still gives undefined.
  if (!rows.some((row) => row.length)) return undefined;

  return markup instanceof Api.ReplyInlineMarkup
    ? { inlineButtons: rows }
    : {
        keyboardButtons: rows,
        keyboardPlaceholder: markup.placeholder,
        isKeyboardSingleUse: markup.singleUse,
        isKeyboardSelective: markup.selective,
      };
}

function toBuyButton(
  { text }: Api.KeyboardButtonBuy,
  receiptMessageId: number | undefined,
  isPaidMedia: boolean,
): AppKeyboardButton | undefined {
  // This goes first, so that a paid invoice shows its receipt even for paid media. A missing id or
  // 0 counts as no receipt.
  if (receiptMessageId) return { type: 'receipt', text: 'PaymentReceipt', receiptMessageId };
  // Paid media has no button, since a click on its preview buys it.
  return isPaidMedia ? undefined : { type: 'buy', text: toAppName(text) };
}

/**
 * Buy buttons are excluded by type, since they need facts from the message. The class name narrows
 * the button, so that each case can read its own fields.
 */
function toAppKeyboardButton(button: Exclude<Api.TypeKeyboardButton, Api.KeyboardButtonBuy>): AppKeyboardButton {
  const text = toAppName(button.text);
  switch (button.className) {
    case 'KeyboardButton':
      // The text is sent as a message, and the bot compares it exactly. So it must not be cleaned like other texts.
      return { type: 'command', text: button.text };
    case 'KeyboardButtonUrl':
      // The unsupported variant leaves out the address, so the page gets a label but nothing to
      // open.
      return button.url.includes(ADD_TO_GROUP_PARAMETER)
        ? { type: 'unsupported', text }
        : { type: 'url', text, url: button.url };
    case 'KeyboardButtonCallback':
      return button.requiresPassword
        ? { type: 'unsupported', text }
        : { type: 'callback', text, data: bytesToText(button.data) };
    case 'KeyboardButtonRequestPoll':
      return { type: 'requestPoll', text, isQuiz: button.quiz };
    case 'KeyboardButtonRequestPhone':
      return { type: 'requestPhone', text };
    case 'KeyboardButtonGame':
      return { type: 'game', text };
    case 'KeyboardButtonSwitchInline':
      return { type: 'switchBotInline', text, query: button.query, isSamePeer: button.samePeer };
    case 'KeyboardButtonUserProfile':
      return { type: 'userProfile', text, userId: peerIdOf(button.userId, 'user') };
    case 'KeyboardButtonSimpleWebView':
      return { type: 'simpleWebView', text, url: button.url };
    case 'KeyboardButtonWebView':
      return { type: 'webView', text, url: button.url };
    case 'KeyboardButtonUrlAuth':
      return { type: 'urlAuth', text, url: button.url, buttonId: button.buttonId };
    // A button without a case, such as the request for a location, keeps its label and its place
    // in the row.
    default:
      return { type: 'unsupported', text };
  }
}
