import { countMessages } from '../../actions/messages/splitIntoMessages';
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
import type { Voice } from './voice/useVoiceRecording';

type Options = {
  messageList: MessageListEntry;
  inputRef: Ref<HTMLDivElement | undefined>;
  attachments: readonly AppAttachment[];
  isForwarding: boolean;
  voice: Voice;
  getHtml: Signal<string>;
  setHtml: SignalSetter<string>;
  /** Asks the user when to send the message. */
  askForTime: (onChoose: (scheduledAt: number) => void) => void;
  /** Called when the input has been cleared after sending. */
  onSent: (isTextSent: boolean) => void;
};

type SendOptions = { isSilent?: boolean; scheduledAt?: number };

/** Returns the functions that send the content of the composer. Content that can't be sent stays there. */
export function useSending({ messageList, inputRef, attachments, isForwarding, voice, ...options }: Options) {
  const { getHtml, setHtml, askForTime, onSent } = options;

  /**
   * Clears the composer after sending. `isTextSent` is false if the text was only needed to choose what was sent, such
   * as a sticker.
   */
  const startAnew = useStableCallback((isTextSent: boolean) => {
    setHtml('');
    onSent(isTextSent);
    if (PLATFORM_IS_IOS && inputRef.current) endIosCorrection(inputRef.current);
  });

  const asksForTime = (way?: SendingWay) =>
    way === 'scheduled' || (way !== 'whenOnline' && messageList.type === 'scheduled');

  const mayWriteNow = (messageCount: number, way?: SendingWay) =>
    // In slow mode, any number of scheduled messages may be sent, since they don't have to wait for each other.
    checkSlowMode(messageList.chatId, asksForTime(way) ? 1 : messageCount);

  /** Sends at once, or when the user has chosen a time. */
  function chooseTime(way: SendingWay | undefined, deliver: (sendOptions: SendOptions) => void) {
    const isSilent = way === 'silent' || undefined;
    if (asksForTime(way)) askForTime((scheduledAt) => deliver({ isSilent, scheduledAt }));
    else deliver({ isSilent, scheduledAt: way === 'whenOnline' ? SCHEDULED_WHEN_ONLINE : undefined });
  }

  function sendInWay(way: SendingWay | undefined, dispatch: (sendOptions: SendOptions) => void, isTextSent = true) {
    chooseTime(way, (sendOptions) => {
      dispatch(sendOptions);
      startAnew(isTextSent);
    });
  }

  function sendMessage(content: OutgoingContent) {
    const { shouldUpdateStickerSetOrder } = getGlobal().settings.byKey;
    getActions().sendMessage({ messageList, shouldUpdateStickerSetOrder, ...content });
  }

  /** If the voice message can't be sent, the recording continues. */
  function sendVoice(way?: SendingWay) {
    if (!checkLength(formattedTextFromHtml(getHtml()).text, true) || !checkSlowMode(messageList.chatId)) return;

    // The recording pauses while the user chooses a time.
    if (asksForTime(way)) void voice.pause();
    chooseTime(way, async (sendOptions) => {
      const attachment = await voice.finish();
      if (!attachment) return;
      sendMessage({ ...formattedTextFromHtml(getHtml()), attachments: [attachment], ...sendOptions });
      startAnew(true);
    });
  }

  const send = useStableCallback((way?: SendingWay) => {
    if (voice.isRecording) {
      sendVoice(way);
      return;
    }
    const { text, entities } = formattedTextFromHtml(getHtml());
    if (!text && !isForwarding) return;
    if (!checkLength(text, false) || !mayWriteNow(text && isForwarding ? 2 : 1, way)) return;

    const deliver = (sendOptions: SendOptions) => {
      if (text) sendMessage({ text, entities, ...sendOptions });
      // The comment of the user is sent before the forwarded messages.
      if (isForwarding) getActions().forwardMessages(sendOptions);
    };
    sendInWay(way, deliver, Boolean(text));
  });

  const sendAttachments = useStableCallback((isCompressed: boolean, isGrouped: boolean, way?: SendingWay) => {
    const { text, entities } = formattedTextFromHtml(getHtml());
    const files = attachments.map((one) => (isCompressed ? one : { ...one, shouldSendAsFile: true }));
    const count = countMessages({ text, attachments: files, shouldGroupMessages: isGrouped });
    if (!checkLength(text, true) || !mayWriteNow(count, way)) return false;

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
          sticker,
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

  /** The form stays open until the poll has been sent. */
  const sendPoll = useStableCallback((poll: AppNewPoll) => {
    sendPickedHere({ poll }, false, () => getActions().closePollModal());
  });

  const sendInlineResult = useStableCallback(
    ({ id, queryId }: AppInlineBotResult, isSilent?: boolean, shouldSchedule?: boolean) => {
      if (!checkSlowMode(messageList.chatId)) return;
      sendInWay(shouldSchedule ? 'scheduled' : isSilent ? 'silent' : undefined, (sendOptions) => {
        const question = formattedTextFromHtml(getHtml());
        getActions().sendInlineBotResult({ id, queryId, messageList, question, ...sendOptions });
      });
    },
  );

  return { send, sendAttachments, sendSticker, sendGif, sendPoll, sendInlineResult, startAnew };
}
