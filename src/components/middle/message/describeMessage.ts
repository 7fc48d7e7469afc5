/*
 * Builds one string from the parts of a message that are present, so that a screen reader can read
 * it in one go.
 */
import { buildSpokenSummary, getSenderTitle } from '../../../global/helpers';
import { getComma } from '../../../shared/formats/comma';
import { formatTime } from '../../../shared/formats/dateFormats';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppMessage, AppPeer } from '../../../shared/types';
import { OUTGOING_STATUS_LABELS, type OutgoingStatus } from '../../common/MessageOutgoingStatus';

/** Describes a message for screen readers, with its sender, content, time and status. */
export function describeMessage(
  translate: TranslateFunction,
  message: AppMessage,
  sender: AppPeer | undefined,
  outgoingStatus: OutgoingStatus | undefined,
  areSpoilersOpen: boolean,
) {
  const author = message.isOutgoing ? translate('FromYou') : sender && getSenderTitle(translate, sender);
  // The date is in seconds, while the formatter gets milliseconds. Absent parts are falsy and
  // dropped below.
  const parts = [
    buildSpokenSummary(translate, message, areSpoilersOpen),
    formatTime(translate, message.date * 1000),
    message.isEdited && translate('EditedMessage'),
    outgoingStatus && translate(OUTGOING_STATUS_LABELS[outgoingStatus]),
  ];
  // The author is set apart by a colon, as in "Ben: Hello, 12:34". Without an author, the colon is
  // dropped too.
  return [author, parts.filter(Boolean).join(getComma(translate))].filter(Boolean).join(': ');
}
