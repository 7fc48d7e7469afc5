import type { Messenger } from '../messenger';
import { Api } from '../schema';
import type { Draft } from '../world/posting';

export type Reply = Pick<Draft, 'text' | 'markup' | 'media' | 'goods'>;

/** A result that the user can choose, and the message that is then sent. */
export type Offer = { shown: Api.TypeBotInlineResult; content: Partial<Draft> };

export type OfferPage = Partial<
  Pick<Api.messages.BotResults, 'gallery' | 'nextOffset' | 'switchPm' | 'switchWebview'>
> & {
  offers: Offer[];
};

/** How a bot behaves. Its account is a user of the world like any other. */
export type Bot = {
  answer?(text: string, server: Messenger): Reply | undefined;
  offer?(server: Messenger, query: string, offset: string): OfferPage;
  /** Answers the press on a button, which carries `data`. */
  press?(data: string): ConstructorParameters<typeof Api.messages.BotCallbackAnswer>[0];
};

export function keyboard(
  rows: Api.TypeKeyboardButton[][],
  more: { singleUse?: boolean; placeholder?: string } = {},
): Api.ReplyKeyboardMarkup {
  return new Api.ReplyKeyboardMarkup({ rows: rows.map(toRow), ...more });
}

export function inlineButtons(...rows: Api.TypeKeyboardButton[][]): Api.ReplyInlineMarkup {
  return new Api.ReplyInlineMarkup({ rows: rows.map(toRow) });
}

export function callback(text: string, data: string): Api.KeyboardButtonCallback {
  return new Api.KeyboardButtonCallback({ text, data: Buffer.from(data) });
}

function toRow(buttons: Api.TypeKeyboardButton[]): Api.KeyboardButtonRow {
  return new Api.KeyboardButtonRow({ buttons });
}
