/*
 * Shows a button that fetches the current state of a giveaway and opens a prompt with the
 * explanation. A click stores the answer in `info`, which opens the prompt; closing it clears
 * `info` again, so the next click fetches anew. The paragraphs come from `explainGiveaway`, which
 * gets the answer together with the content of the message.
 */
import { callApi } from '../../../../../app/callApi';
import Vexel, {
  useBooleanState,
  usePreviousWhileEmpty,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../../../framework';
import { getGlobal } from '../../../../../global';
import { getSenderTitle } from '../../../../../global/helpers';
import { selectChat } from '../../../../../global/selectors';
import type { AppGiveawayInfo, AppMessage, AppPeer } from '../../../../../shared/types';
import { renderText } from '../../../../common/helpers/renderText';
import Button from '../../../../ui/Button';
import ConfirmPrompt from '../../../../ui/dialogs/ConfirmPrompt';
import { explainGiveaway } from './explainGiveaway';

type OwnProps = {
  message: AppMessage;
  /** The channel that gives the prizes. */
  sender?: AppPeer;
};

/** A button that tells how the giveaway works, and whether the user takes part. */
const GiveawayExplanation = ({ message, sender }: OwnProps) => {
  const translate = useTranslateFunction();
  const [info, setInfo] = useState<AppGiveawayInfo>();
  const [isLoading, startLoading, endLoading] = useBooleanState();
  // Keeps the last answer after `close` has cleared `info`. The prompt opens and closes by `info`
  // but takes its title and text from this copy, so they don't change while it closes.
  const shownInfo = usePreviousWhileEmpty(info);
  const { giveaway, giveawayResults } = message.content;

  const explain = useStableCallback(async () => {
    const peer = selectChat(getGlobal(), message.chatId);
    // Drops clicks while a request is running, and clicks for a chat that isn't in the global
    // state.
    if (isLoading || !peer) return;
    startLoading();
    // An empty answer leaves `info` undefined, and the prompt stays closed.
    setInfo(await callApi('fetchGiveawayInfo', { peer, messageId: message.id }));
    endLoading();
  });
  const close = useStableCallback(() => setInfo(undefined));

  // Needs both an answer and a sender. Announcements and results are passed through the same
  // field, and `explainGiveaway` tells them apart by their properties.
  const paragraphs =
    shownInfo &&
    sender &&
    explainGiveaway(translate, {
      giveaway: (giveaway ?? giveawayResults)!,
      info: shownInfo,
      title: getSenderTitle(translate, sender) ?? '',
      global: getGlobal(),
    });

  return (
    <>
      <Button className="giveaway-button" color="adaptive" size="smaller" onClick={explain}>
        {translate('BoostingHowItWork')}
      </Button>
      <ConfirmPrompt
        isOpen={Boolean(info)}
        isOnlyConfirm
        title={translate(shownInfo?.type === 'results' ? 'BoostingGiveawayEnd' : 'BoostingGiveAwayAbout')}
        textParts={paragraphs?.map((text) => <p>{renderText(text, ['simple_markdown', 'emoji'])}</p>)}
        confirmLabel={translate('OK')}
        confirmHandler={close}
        onClose={close}
      />
    </>
  );
};

export default GiveawayExplanation;
