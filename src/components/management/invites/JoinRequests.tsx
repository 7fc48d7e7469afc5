/*
 * Shows the pending requests of a chat, loads them page by page and offers to accept or dismiss
 * them all at once. The list and its total come from the global state, and the loading actions are
 * expected to fill that state rather than return data here. An effect asks for the first page, and
 * `ListEnd` asks for later ones through `loadMore`. The two buttons at the top merely open a
 * prompt, and `answerAll` runs once that is confirmed.
 */
import Vexel, {
  memo,
  useBooleanState,
  useDeferredEffect,
  useIntersectionPool,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { selectChat, selectChatFullInfo, selectIsChannel, selectUser } from '../../../global/selectors';
import { isUserId } from '../../../shared/peerIds';
import type { AppInviteImporter } from '../../../shared/types';
import ScreenIntro from '../../common/screens/ScreenIntro';
import Button from '../../ui/Button';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import ListEnd from '../../ui/lists/ListEnd';
import Loading from '../../ui/placeholders/Loading';
import type { ManagementScreenProps } from '../screens';
import JoinRequest from './JoinRequest';

type StateProps = { joinRequests?: AppInviteImporter[]; requestsCount?: number; isChannel: boolean };

/** The list of people who want to join a group or channel. */
const JoinRequests = ({
  chatId,
  isActive,
  onBack,
  joinRequests,
  requestsCount = 0,
  isChannel,
}: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isAccepting, askToAccept, stopAccepting] = useBooleanState();
  const [isRejecting, askToReject, stopRejecting] = useBooleanState();

  // If the list can't be loaded, the screen closes, because it has no other content.
  const leave = useStableCallback(() => {
    // A refusal can arrive after the user has moved on. Without this check, `onBack` would then
    // leave whichever screen is open by that time.
    if (isActive) onBack();
  });
  // The requests may be cached without the records of the people. Loading the list again also loads those.
  const areKnown = joinRequests?.every(({ userId }) => selectUser(getGlobal(), userId));
  // `areKnown` is undefined before the list has loaded, so that case counts as missing too. An
  // empty list passes `every` and isn't loaded again, whereas one unknown person among twenty is
  // enough to reload.
  const areMissing = !areKnown && !isUserId(chatId);
  // The effect depends on the flag and not on the list. If a reload still leaves someone unknown,
  // the flag stays true and the effect doesn't run again, which prevents an endless loop of
  // requests.
  useDeferredEffect(() => {
    if (areMissing) getActions().loadChatJoinRequests({ chatId, onRefused: leave });
  }, [areMissing, chatId]);

  const ref = usePersistentRef<HTMLDivElement>();
  const { observe } = useIntersectionPool({ rootRef: ref });
  const loadMore = useStableCallback(() => {
    // The last loaded request is the offset of the next page, so the order of the list matters.
    // With 20 of 50 loaded, the 20th gives the date and user id, and at 50 of 50 nothing more is
    // requested. An unknown total counts as 0, which also stops paging.
    const last = joinRequests?.at(-1);
    if (!last || joinRequests!.length >= requestsCount) return;
    getActions().loadChatJoinRequests({ chatId, offsetDate: last.date, offsetUserId: last.userId });
  });

  // Serves both prompts, so it closes both. Resetting the one that wasn't open changes nothing.
  function answerAll(isApproved: boolean) {
    getActions().hideAllChatJoinRequests({ chatId, isApproved });
    stopAccepting();
    stopRejecting();
  }

  // Tells a list that hasn't loaded from an empty one. The larger number is taken because the
  // total can be absent: 3 loaded requests with a total of 0 give 3, and 20 loaded with a total of
  // 57 give 57.
  function getHeading() {
    if (!joinRequests) return translate('Loading');
    if (!joinRequests.length) return translate('NoMemberRequests');
    // `requestsCount` also counts requests that aren't loaded yet.
    return translate('JoinRequests', Math.max(joinRequests.length, requestsCount));
  }

  return (
    <div ref={ref} className="custom-scroll">
      <section>
        <ScreenIntro animation="JoinRequest">
          {Boolean(joinRequests?.length) && (
            <>
              <Button size="smaller" onClick={askToAccept}>
                {translate('Accept all')}
              </Button>
              <Button size="smaller" isText onClick={askToReject}>
                {translate('Dismiss all')}
              </Button>
            </>
          )}
        </ScreenIntro>
      </section>
      <section>
        <h4>{getHeading()}</h4>
        {!joinRequests && <Loading />}
        {joinRequests?.length === 0 && (
          <p className="hint">
            {translate(isChannel ? 'NoSubscribeRequestsDescription' : 'NoMemberRequestsDescription')}
          </p>
        )}
        {joinRequests?.map(({ userId, about, date }) => (
          <JoinRequest key={userId} chatId={chatId} userId={userId} about={about} date={date} isChannel={isChannel} />
        ))}
        <ListEnd items={joinRequests} observe={observe} onLoadMore={loadMore} />
      </section>
      <ConfirmPrompt
        isOpen={isAccepting}
        title={translate('Accept all requests?')}
        text={translate('Are you sure you want to accept all requests?')}
        confirmHandler={() => answerAll(true)}
        onClose={stopAccepting}
      />
      <ConfirmPrompt
        isOpen={isRejecting}
        title={translate('Reject all requests?')}
        text={translate('Are you sure you want to reject all requests?')}
        confirmHandler={() => answerAll(false)}
        onClose={stopRejecting}
      />
    </div>
  );
};

/**
 * The list belongs to the chat and the total to its full info. Either can be present without the
 * other, so the component has to cope with both gaps.
 */
export default memo(
  withGlobal<ManagementScreenProps>(
    (global, { chatId }): StateProps => ({
      joinRequests: selectChat(global, chatId)?.joinRequests,
      requestsCount: selectChatFullInfo(global, chatId)?.requestsPending,
      isChannel: selectIsChannel(global, chatId),
    }),
  )(JoinRequests),
);
