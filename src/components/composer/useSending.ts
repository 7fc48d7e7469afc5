import { PLATFORM_IS_IOS, type Ref, type Signal, type SignalSetter, useStableCallback } from '../../framework';
import { getActions } from '../../global';
import type { MessageListEntry } from '../../global/types';
import type { AppAttachment } from '../../shared/types';
import { formattedTextFromHtml } from '../../text/formattedTextFromHtml';
import { toOutgoingAttachments } from './attachments/useComposerAttachments';
import { endIosCorrection } from './input/endIosCorrection';
import type { useSendingLimits } from './useSendingLimits';

type Options = {
  messageList: MessageListEntry;
  inputRef: Ref<HTMLDivElement | undefined>;
  limits: ReturnType<typeof useSendingLimits>;
  attachments: readonly AppAttachment[];
  isForwarding: boolean;
  getHtml: Signal<string>;
  setHtml: SignalSetter<string>;
  /** The composer begins anew. */
  onSent: () => void;
};

/** Sends what is in the composer. What cannot be sent stays there as it is. */
export function useSending({ messageList, inputRef, limits, attachments, isForwarding, ...options }: Options) {
  const { getHtml, setHtml, onSent } = options;
  const { checkLength, checkSlowMode, noteSent } = limits;

  function startAnew() {
    noteSent();
    setHtml('');
    onSent();
    if (PLATFORM_IS_IOS && inputRef.current) endIosCorrection(inputRef.current);
  }

  const send = useStableCallback(() => {
    const { text, entities } = formattedTextFromHtml(getHtml());
    if (!text && !isForwarding) return;
    if (text) {
      if (!checkLength(text, false) || !checkSlowMode()) return;
      getActions().sendMessage({ messageList, text, entities });
    }
    // What the user writes about them goes first.
    if (isForwarding) getActions().forwardMessages({});
    startAnew();
  });

  const sendAttachments = useStableCallback((isCompressed: boolean, isGrouped: boolean) => {
    const { text, entities } = formattedTextFromHtml(getHtml());
    if (!checkLength(text, true) || !checkSlowMode()) return false;

    getActions().sendMessage({
      messageList,
      text,
      entities,
      attachments: toOutgoingAttachments(attachments, isCompressed),
      shouldGroupMessages: isGrouped,
    });
    startAnew();
    return true;
  });

  return { send, sendAttachments };
}
