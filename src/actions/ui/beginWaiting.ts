import { translate } from '../../app/localization';
import { getInputCount, getLastInput, isUserWriting } from '../../app/page/userInput';
import { addActionHandler, getActions } from '../../global';
import { makeUniqueId } from '../../shared/uniqueId';
import './toastsAndDialogs';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Opens what has arrived after the user had gone on to something else. */
    openLateAnswer: { localId: string };
  }
}

type Offer = { localId: string; tabId?: number; isLatest: () => boolean; decide: (isWanted: boolean) => void };

const OFFER_MS = 15_000;

let offer: Offer | undefined;

/** Impatient users press a control again. What its last press opens replaces what the others would have opened. */
const lastPresses = new WeakMap<EventTarget, Event>();

/**
 * For everything that opens or is sent because of an answer from outside. Whoever answers decides when, and the user may
 * be writing to somebody else by then: the rest of the sentence would go to whatever has opened, and its Enter would
 * confirm it. So this is called before the request, and the returned function after it:
 *
 *     const isWanted = beginWaiting(tabId);
 *     const answer = await callApi(...);
 *     if (!answer || !(await isWanted())) return;
 *
 * It returns true at once if the user has done nothing else in the meantime. If they have, a notice offers to open it.
 * `isLatestOfKind` is for what a later request of the same kind replaces.
 */
export function beginWaiting(tabId?: number, isLatestOfKind = () => true) {
  // If the code of the action had to load after the press, the user may have begun to write already.
  const isPressed = !isUserWriting();
  let knownCount = isPressed ? getInputCount() : undefined;
  const press = isPressed ? getLastInput() : undefined;
  const control = press?.target;
  if (control) lastPresses.set(control, press);
  const isLatest = () => isLatestOfKind() && (!control || lastPresses.get(control) === press);
  if (offer && !offer.isLatest()) getActions().dismissNotification(offer);

  return async () => {
    if (!isLatest()) return false;
    const isWanted = getInputCount() === knownCount || (await offerToOpen(isLatest, tabId));
    // There may be another request before anything opens.
    knownCount = getInputCount();
    return isWanted && isLatest();
  };
}

function offerToOpen(isLatest: () => boolean, tabId?: number) {
  // The notices look the same, so only the newest one is shown.
  offer?.decide(false);
  const localId = makeUniqueId();
  getActions().showNotification({
    localId,
    message: translate('What you wanted to open is ready.'),
    action: { action: 'openLateAnswer', payload: { localId } },
    actionText: translate('Open'),
    duration: OFFER_MS,
    tabId,
  });
  return new Promise<boolean>((decide) => {
    offer = { localId, tabId, isLatest, decide };
  });
}

function decide(localId: string, isWanted: boolean) {
  if (offer?.localId === localId) offer.decide(isWanted);
}

addActionHandler('openLateAnswer', (_global, _actions, { localId }) => decide(localId, true));
addActionHandler('dismissNotification', (_global, _actions, { localId }) => decide(localId, false));
