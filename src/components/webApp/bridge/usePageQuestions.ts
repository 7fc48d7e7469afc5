/*
 * Turns a page's requests for a popup, the phone number or write access into one current question,
 * and sends the result back as an event. Requests go through `ask`, which refuses them while
 * another question, a payment or the limiter's pause is in the way. The answer functions free the
 * place again and then report to the page. A refused request is reported at once, as if the user
 * had cancelled.
 */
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
  /** While `isChecking` is true, the server is asked whether the bot may already write. */
  | { type: 'writeAccess'; isChecking: boolean };

type SendEvent = (eventType: string, eventData?: unknown) => void;

/** Shows the questions of a page, one at a time. The page gets an answer to each question, even if it isn't shown. */
export function usePageQuestions(bot: AppUser, sendEvent: SendEvent) {
  const limiterRef = usePersistentRef<ReturnType<typeof makePopupLimiter>>();
  limiterRef.current ??= makePopupLimiter();
  const limiter = limiterRef.current;
  // The ref is needed because several events can arrive before the next render.
  const questionRef = usePersistentRef<PageQuestion>();
  const [question, setQuestion] = useState<PageQuestion>();

  // The ref changes immediately and the state with the next render. Both must be set together, or
  // `ask` would decide by a different question than the one on the screen.
  function show(newQuestion: PageQuestion | undefined) {
    questionRef.current = newQuestion;
    setQuestion(newQuestion);
  }

  const isAsking = () => Boolean(questionRef.current);

  // All kinds of question count towards the same limit. For example, if questions open at 0, 600
  // and 1000 ms and the first two are closed quickly, the third still opens but locks the limiter
  // until 3000 ms, so a request at 2500 ms gets `false`.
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

  // Also used by `openPopup` to report a refused popup. The type check is needed for that case,
  // because a phone or write access question may be open and must stay.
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

  // The question takes its place before the server is asked, so that no other question can open
  // during the wait. If the bot may already write, the user never sees a prompt. Otherwise `show`
  // replaces the question directly, because `ask` would refuse it and count it twice.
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

  // Going back to `isChecking` hides the prompt but keeps the place taken until the server has
  // answered. After a refusal by the user, the server isn't called. If the call gives no truthy
  // result, the page is told `cancelled`.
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
