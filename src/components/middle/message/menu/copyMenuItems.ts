/*
 * Builds the menu items that put an image, link, text or phone number on the clipboard. Each
 * handler is wrapped by copy, which leaves the menu, waits for the write and then confirms it. The
 * module also tells whether message text is selected, which the menu's container asks once and
 * passes back in as hasMarkedText.
 */
import { fetchMedia } from '../../../../app/media';
import {
  getSelectedRange,
  HAS_CLIPBOARD_ITEM,
  toElement,
  writeHtmlToClipboard,
  writeImageToClipboard,
  writeTextToClipboard,
} from '../../../../framework';
import { getActions } from '../../../../global';
import { getMessageMediaHash, getMessageSummaryText, hasMessageText } from '../../../../global/helpers';
import { dropFalsy } from '../../../../shared/collections';
import { ApiMediaFormat } from '../../../../shared/constants';
import type { TranslateFunction } from '../../../../shared/translateFunction';
import type { AppMessage } from '../../../../shared/types';
import { formattedTextToCopiedHtml } from '../../../../text/copiedHtml';
import type { ContextMenuAction } from '../../../ui/menus/contextActions';
import { getMessageIdsFromSelection } from '../../messageList/markedMessages';
import type { MenuOptions, MessageRights } from './messageMenuItems';

/** Returns the items of a message's menu that copy something. */
export function getCopyMenuItems(
  translate: TranslateFunction,
  { canCopyContent }: MessageRights,
  { message, picturedMessage, messageLink, targetHref, hasMarkedText, leave }: MenuOptions,
): ContextMenuAction[] {
  const { contact } = message.content;

  /** Shows the notification only if something was really copied. */
  const copy = (write: () => unknown) => async () => {
    // Only an exact false counts as failure. A writer that returns nothing, such as
    // copyMarkedText, therefore still leads to the notification.
    leave();
    if ((await write()) !== false) getActions().showNotification({ message: translate('Share.Link.Copied') });
  };

  // The link under the pointer takes the place of the text item, so a menu opened on a link has no
  // item for copying the text. Conditions that fail leave falsy entries, which dropFalsy removes.
  return dropFalsy<ContextMenuAction>([
    canCopyContent &&
      HAS_CLIPBOARD_ITEM &&
      hasPhoto(picturedMessage) && {
        icon: 'copy-media',
        title: translate('lng_context_copy_image'),
        handler: copy(() => copyPhoto(picturedMessage, translate)),
      },
    canCopyContent && targetHref
      ? {
          icon: 'copy',
          title: translate('lng_context_copy_link'),
          handler: copy(() => writeTextToClipboard(targetHref)),
        }
      : canCopyContent &&
        hasMessageText(message) && {
          icon: 'copy',
          title: translate(hasMarkedText ? 'lng_context_copy_selected' : 'lng_context_copy_text'),
          handler: copy(() => (hasMarkedText ? copyMarkedText() : copyText(message))),
        },
    messageLink !== undefined && {
      icon: 'link',
      title: translate('lng_context_copy_message_link'),
      handler: copy(() => writeTextToClipboard(messageLink)),
    },
    contact && {
      icon: 'copy',
      title: translate('lng_profile_copy_phone'),
      handler: copy(() => writeTextToClipboard(contact.phoneNumber)),
    },
  ]);
}

/**
 * Only the start of the selection has to lie inside a message's content. A selection of nothing
 * but spaces counts as none, because the text is trimmed.
 */
export function hasMarkedMessageText() {
  const element = toElement(getSelectedRange()?.startContainer);
  return Boolean(element?.closest('.Message .content-inner') && document.getSelection()!.toString().trim());
}

/**
 * A selection across two messages goes through the action, while one within a single message uses
 * the browser's own copy command.
 */
function copyMarkedText() {
  const messageIds = getMessageIdsFromSelection() ?? [];
  // Text from several messages is copied with the names of their authors.
  if (messageIds.length > 1) getActions().copyMessagesByIds({ messageIds });
  else document.execCommand('copy');
}

/**
 * Writes two forms, HTML that keeps the formatting and a plain summary.
 */
function copyText(message: AppMessage) {
  const { text } = message.content;
  return writeHtmlToClipboard(text ? formattedTextToCopiedHtml(text) : '', getMessageSummaryText(message) ?? '');
}

/**
 * A photo of the message itself comes first. A web page's photo counts only if the page has no
 * video, so a page with both gives false.
 */
function hasPhoto({ content: { photo, webPage } }: AppMessage) {
  return Boolean(photo ?? (webPage?.video ? undefined : webPage?.photo));
}

/**
 * Without a media hash the local blobUrl of the photo is used instead. The fetched media is handed
 * over as a promise, without being awaited here.
 */
async function copyPhoto(message: AppMessage, translate: TranslateFunction) {
  const mediaHash = getMessageMediaHash(message, 'inline');
  const isCopied = await writeImageToClipboard(
    mediaHash ? fetchMedia(mediaHash, ApiMediaFormat.BlobUrl) : message.content.photo?.blobUrl,
  );
  // The result is returned as well, so that on false the wrapper adds no message of success after
  // this one.
  if (!isCopied) getActions().showNotification({ message: translate('ImageNotCopied') });
  return isCopied;
}
