import { PLATFORM_IS_IOS, type Ref, type Signal, type SignalSetter, useStableCallback } from '../../framework';
import { getActions, getGlobal } from '../../global';
import type { MessageListEntry, OutgoingContent } from '../../global/types';
import { SCHEDULED_WHEN_ONLINE } from '../../shared/constants';
import type { AppAttachment } from '../../shared/types';
import { formattedTextFromHtml } from '../../text/formattedTextFromHtml';
import { toOutgoingAttachments } from './attachments/useComposerAttachments';
import type { SendingWay } from './CustomSendMenu';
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
  /** Asks the user for the time at which the message is to go. */
  askForTime: (onChoose: (scheduledAt: number) => void) => void;
  /** The composer begins anew. */
  onSent: () => void;
};

type SendOptions = { isSilent?: boolean; scheduledAt?: number };

/** Sends what is in the composer. What cannot be sent stays there as it is. */
export function useSending({ messageList, inputRef, limits, attachments, isForwarding, ...options }: Options) {
  const { getHtml, setHtml, askForTime, onSent } = options;
  const { checkLength, checkSlowMode, noteSent } = limits;

  function startAnew() {
    noteSent();
    setHtml('');
    onSent();
    if (PLATFORM_IS_IOS && inputRef.current) endIosCorrection(inputRef.current);
  }

  /** At once, or as soon as the user has chosen a time. */
  function sendInWay(way: SendingWay | undefined, dispatch: (sendOptions: SendOptions) => void) {
    const deliver = (scheduledAt?: number) => {
      dispatch({ isSilent: way === 'silent' || undefined, scheduledAt });
      startAnew();
    };
    if (way === 'whenOnline') deliver(SCHEDULED_WHEN_ONLINE);
    else if (way === 'scheduled' || messageList.type === 'scheduled') askForTime(deliver);
    else deliver();
  }

  function sendMessage(content: OutgoingContent) {
    const { shouldUpdateStickerSetOrder } = getGlobal().settings.byKey;
    getActions().sendMessage({ messageList, shouldUpdateStickerSetOrder, ...content });
  }

  const send = useStableCallback((way?: SendingWay) => {
    const { text, entities } = formattedTextFromHtml(getHtml());
    if (!text && !isForwarding) return;
    if (text && !(checkLength(text, false) && checkSlowMode())) return;

    sendInWay(way, (sendOptions) => {
      if (text) sendMessage({ text, entities, ...sendOptions });
      // What the user writes about them goes first.
      if (isForwarding) getActions().forwardMessages(sendOptions);
    });
  });

  const sendAttachments = useStableCallback((isCompressed: boolean, isGrouped: boolean, way?: SendingWay) => {
    const { text, entities } = formattedTextFromHtml(getHtml());
    if (!checkLength(text, true) || !checkSlowMode()) return false;

    sendInWay(way, (sendOptions) => {
      sendMessage({
        text,
        entities,
        attachments: toOutgoingAttachments(attachments, isCompressed),
        shouldGroupMessages: isGrouped,
        ...sendOptions,
      });
    });
    return true;
  });

  return { send, sendAttachments };
}
