import { PLATFORM_IS_IOS, type Ref, type Signal, type SignalSetter, useStableCallback } from '../../framework';
import { getActions, getGlobal } from '../../global';
import type { MessageListEntry, OutgoingContent } from '../../global/types';
import { SCHEDULED_WHEN_ONLINE } from '../../shared/constants';
import type { AppAttachment, AppInlineBotResult, AppNewPoll, AppSticker, AppVideo } from '../../shared/types';
import { formattedTextFromHtml } from '../../text/formattedTextFromHtml';
import { checkSlowMode, sendPicked } from '../common/helpers/sendPicked';
import { toOutgoingAttachments } from './attachments/useComposerAttachments';
import type { SendingWay } from './CustomSendMenu';
import { checkLength } from './checkLength';
import { endIosCorrection } from './input/endIosCorrection';

type Options = {
  messageList: MessageListEntry;
  inputRef: Ref<HTMLDivElement | undefined>;
  attachments: readonly AppAttachment[];
  isForwarding: boolean;
  getHtml: Signal<string>;
  setHtml: SignalSetter<string>;
  /** Asks the user for the time at which the message is to go. */
  askForTime: (onChoose: (scheduledAt: number) => void) => void;
  /** The composer begins anew. */
  onSent: (isTextSent: boolean) => void;
};

type SendOptions = { isSilent?: boolean; scheduledAt?: number };

/** Sends what is in the composer. What cannot be sent stays there as it is. */
export function useSending({ messageList, inputRef, attachments, isForwarding, ...options }: Options) {
  const { getHtml, setHtml, askForTime, onSent } = options;

  /** Without its text being sent, the input was only the way to what was. */
  const startAnew = useStableCallback((isTextSent: boolean) => {
    setHtml('');
    onSent(isTextSent);
    if (PLATFORM_IS_IOS && inputRef.current) endIosCorrection(inputRef.current);
  });

  /** At once, or as soon as the user has chosen a time. */
  function sendInWay(way: SendingWay | undefined, dispatch: (sendOptions: SendOptions) => void) {
    const deliver = (scheduledAt?: number) => {
      dispatch({ isSilent: way === 'silent' || undefined, scheduledAt });
      startAnew(true);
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
    if (text && !(checkLength(text, false) && checkSlowMode(messageList.chatId))) return;

    sendInWay(way, (sendOptions) => {
      if (text) sendMessage({ text, entities, ...sendOptions });
      // What the user writes about them goes first.
      if (isForwarding) getActions().forwardMessages(sendOptions);
    });
  });

  const sendAttachments = useStableCallback((isCompressed: boolean, isGrouped: boolean, way?: SendingWay) => {
    const { text, entities } = formattedTextFromHtml(getHtml());
    if (!checkLength(text, true) || !checkSlowMode(messageList.chatId)) return false;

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

  function sendPickedHere(content: OutgoingContent, shouldSchedule?: boolean, onSent?: () => void) {
    sendPicked({ messageList, ...content }, { shouldSchedule, askForTime, onSent });
  }

  const sendSticker = useStableCallback(
    (
      sticker: AppSticker,
      isSilent?: boolean,
      shouldSchedule?: boolean,
      shouldPreserveInput?: boolean,
      canUpdateStickerSetsOrder?: boolean,
    ) => {
      const { shouldUpdateStickerSetOrder } = getGlobal().settings.byKey;
      sendPickedHere(
        {
          sticker: { ...sticker, isPreloadedGlobally: true },
          isSilent,
          shouldUpdateStickerSetOrder: shouldUpdateStickerSetOrder && canUpdateStickerSetsOrder,
        },
        shouldSchedule,
        () => {
          if (!shouldPreserveInput) startAnew(false);
        },
      );
    },
  );

  const sendGif = useStableCallback((gif: AppVideo, isSilent?: boolean, shouldSchedule?: boolean) => {
    sendPickedHere({ gif, isSilent }, shouldSchedule);
  });

  /** What is in the form stays there until it could be sent. */
  const sendPoll = useStableCallback((poll: AppNewPoll) => {
    sendPickedHere({ poll }, false, () => getActions().closePollModal());
  });

  const sendInlineResult = useStableCallback(
    ({ id, queryId }: AppInlineBotResult, isSilent?: boolean, shouldSchedule?: boolean) => {
      if (!checkSlowMode(messageList.chatId)) return;
      sendInWay(shouldSchedule ? 'scheduled' : isSilent ? 'silent' : undefined, (sendOptions) => {
        getActions().sendInlineBotResult({ id, queryId, messageList, ...sendOptions });
      });
    },
  );

  return { send, sendAttachments, sendSticker, sendGif, sendPoll, sendInlineResult, startAnew };
}
