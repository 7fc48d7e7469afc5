import type { ThemeParams } from '../../../app/theme/themeParams';
import { dedupe } from '../../../shared/collections';
import { validateHexColor } from '../../../shared/colors';
import type { AppAttachMenuPeerType } from '../../../shared/types';

/** Data from a page can't be trusted. Each field may be missing, have the wrong type or be very long. */
export type EventFields = Partial<Record<string, unknown>>;

export type MainButtonState = {
  isVisible: boolean;
  isActive: boolean;
  isProgressVisible: boolean;
  text: string;
  /** If it is undefined, the button has the colour of the client's own buttons. */
  color?: string;
  /** If it is undefined, the text has the theme's text colour. */
  textColor?: string;
};

export type PagePopup = { title: string; message: string; buttons: PopupButton[] };
export type PopupButton = { id?: string; type?: string; text: string };

const MAX_SHOWN_LENGTH = 4096;
const MAX_POPUP_BUTTONS = 3;

const CHAT_TYPES: Partial<Record<string, AppAttachMenuPeerType>> = {
  users: 'users',
  bots: 'bots',
  chats: 'chats',
  groups: 'chats',
  channels: 'channels',
};

export function readFields(value: unknown): EventFields {
  return typeof value === 'object' && value ? (value as EventFields) : {};
}

export function readText(value: unknown) {
  return typeof value === 'string' ? value : undefined;
}

function readShownText(value: unknown) {
  return readText(value)?.slice(0, MAX_SHOWN_LENGTH) ?? '';
}

export function readColor(value: unknown) {
  return typeof value === 'string' && validateHexColor(value) ? value : undefined;
}

export function readMainButton(fields: EventFields): MainButtonState {
  const text = readShownText(fields.text);
  return {
    isVisible: Boolean(fields.is_visible && text.trim()),
    isActive: Boolean(fields.is_active),
    isProgressVisible: Boolean(fields.is_progress_visible),
    text,
    color: readColor(fields.color),
    textColor: readColor(fields.text_color),
  };
}

/**
 * Returns a colour from the page, or the theme colour that
 * `color_key` names. If neither is valid, the header doesn't change.
 */
export function readHeaderColor({ color, color_key: key }: EventFields, theme: ThemeParams) {
  return readColor(color) ?? readColor(readFields(theme)[readText(key) ?? '']);
}

/** Returns `undefined` if the data isn't valid for a popup. */
export function readPopup({ title, message, buttons }: EventFields): PagePopup | undefined {
  const text = readShownText(message);
  if (!text.trim() || !Array.isArray(buttons) || !buttons.length || buttons.length > MAX_POPUP_BUTTONS)
    return undefined;
  return { title: readShownText(title).trim(), message: text, buttons: buttons.map(readPopupButton) };
}

function readPopupButton(value: unknown): PopupButton {
  const { id, type, text } = readFields(value);
  return { id: readText(id), type: readText(type), text: readShownText(text) };
}

export function readChatTypes(value: unknown): AppAttachMenuPeerType[] {
  if (!Array.isArray(value)) return [];
  return dedupe(value.flatMap((type) => (typeof type === 'string' && CHAT_TYPES[type]) || []));
}
