import { callApi } from '../../../app/callApi';
import { expectOutsideQuestion } from '../../../app/page/outsideQuestions';
import { usePersistentRef, useStableCallback, useState } from '../../../framework';
import { getActions } from '../../../global';
import type { AppUser } from '../../../shared/types';
import { type EventFields, type PagePopup, readPopup } from './pageWords';
import { makePopupLimiter } from './popupLimiter';
import { isPaying } from './useAppInvoice';

export type PageQuestion =
  | { type: 'popup'; popup: PagePopup }
  | { type: 'phone' }
  /** The server may know the answer already. */
  | { type: 'writeAccess'; isChecking: boolean };

type SendEvent = (eventType: string, eventData?: unknown) => void;

/** What a page has the user asked: one thing at a time, and every question gets an answer. */
export function usePageQuestions(bot: AppUser, sendEvent: SendEvent) {
  const limiterRef = usePersistentRef<ReturnType<typeof makePopupLimiter>>();
  limiterRef.current ??= makePopupLimiter();
  const limiter = limiterRef.current;
  // Several events can come before the next render.
  const questionRef = usePersistentRef<PageQuestion>();
  const [question, setQuestion] = useState<PageQuestion>();

  function show(newQuestion: PageQuestion | undefined) {
    questionRef.current = newQuestion;
    setQuestion(newQuestion);
  }

  const isAsking = () => Boolean(questionRef.current);

  function ask(newQuestion: PageQuestion) {
    if (isAsking() || isPaying() || limiter.isLocked()) return false;
    limiter.noteOpened();
    show(newQuestion);
    return true;
  }

  function close() {
    show(undefined);
    limiter.noteClosed();
  }

  const answerPopup = useStableCallback((buttonId?: string) => {
    if (questionRef.current?.type === 'popup') show(undefined);
    limiter.noteClosed();
    sendEvent('popup_closed', { button_id: buttonId });
  });

  const openPopup = useStableCallback((fields: EventFields) => {
    const popup = readPopup(fields);
    if (!popup || !ask({ type: 'popup', popup })) answerPopup();
  });

  const requestPhone = useStableCallback(() => {
    if (ask({ type: 'phone' })) expectOutsideQuestion();
    else sendEvent('phone_requested', { status: 'cancelled' });
  });

  const answerPhone = useStableCallback((isShared: boolean) => {
    if (isShared) getActions().sharePhoneWithBot({ botId: bot.id });
    close();
    sendEvent('phone_requested', { status: isShared ? 'sent' : 'cancelled' });
  });

  const finishWriteAccess = useStableCallback((isAllowed: boolean) => {
    close();
    sendEvent('write_access_requested', { status: isAllowed ? 'allowed' : 'cancelled' });
  });

  const requestWriteAccess = useStableCallback(async () => {
    if (!ask({ type: 'writeAccess', isChecking: true })) {
      sendEvent('write_access_requested', { status: 'cancelled' });
      return;
    }
    if (await callApi('fetchBotCanSendMessage', { bot })) {
      finishWriteAccess(true);
      return;
    }
    expectOutsideQuestion();
    show({ type: 'writeAccess', isChecking: false });
  });

  const answerWriteAccess = useStableCallback(async (isAllowed: boolean) => {
    show({ type: 'writeAccess', isChecking: true });
    finishWriteAccess(isAllowed && Boolean(await callApi('allowBotSendMessages', { bot })));
  });

  return {
    question,
    isAsking,
    openPopup,
    answerPopup,
    requestPhone,
    answerPhone,
    requestWriteAccess,
    answerWriteAccess,
  };
}
