/*
 * Shows one invite link with its expiry, its creator, the people who joined by it and those who
 * wait for approval. The link comes from the management state, and once it is known, the first
 * part of both lists is requested. Further parts are loaded when the end of a list scrolls into
 * view, starting after the last person already shown. When the screen becomes inactive, the opened
 * link is cleared from the state, while the connection at the bottom keeps the old content on the
 * page.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useIntersectionPool,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectIsChannel, selectManagement } from '../../../global/selectors';
import type { ManagementState } from '../../../global/types';
import { formatHumanDateWithTime, formatNumericDate, formatTime } from '../../../shared/formats/dateFormats';
import { serverNowSeconds, toLocalTime } from '../../../shared/serverTime';
import type { AppInviteImporter } from '../../../shared/types';
import { copyText } from '../../common/helpers/copyText';
import { renderText } from '../../common/helpers/renderText';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import Button from '../../ui/Button';
import ListEnd from '../../ui/lists/ListEnd';
import ListItem from '../../ui/lists/ListItem';
import Loading from '../../ui/placeholders/Loading';
import type { ManagementScreenProps } from '../screens';

/**
 * A missing inviteInfo means that no link has been opened yet, or that it was cleared.
 */
type StateProps = { inviteInfo?: ManagementState['inviteInfo']; isChannel: boolean };

/** The details of an invite link, with the people who have joined or want to join by it. */
const InviteLinkInfo = ({ chatId, isActive, inviteInfo, isChannel }: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  const { loadChatInviteImporters, loadChatInviteRequesters, setOpenedInviteInfo } = getActions();
  // The two lists are undefined until they are loaded. An empty list is an answer, and the markup
  // below treats the two cases differently.
  const { invite, importers, requesters } = inviteInfo ?? {};
  const link = invite?.link;

  // Without an offset the list is loaded from its start. The same function serves as the retry of
  // the loading placeholder.
  const loadFirstImporters = useStableCallback(() => loadChatInviteImporters({ chatId, link }));
  const loadFirstRequesters = useStableCallback(() => loadChatInviteRequesters({ chatId, link }));
  // Depends on the text of the link, not on the invite object, so that a mere update of its
  // counters does not load the lists again.
  useDeferredEffect(() => {
    if (!link) return;
    loadFirstImporters();
    loadFirstRequesters();
  }, [chatId, link]);
  // Only the cleanup does something: it clears the opened link when the screen is left. The screen
  // would go blank while sliding away if its props were not frozen at that moment.
  useDeferredEffect(() => (isActive ? () => setOpenedInviteInfo({ chatId }) : undefined), [isActive, chatId]);

  const ref = usePersistentRef<HTMLDivElement>();
  // The scrolling element is the root, so the ends of both lists are watched relative to it and
  // not to the window.
  const { observe } = useIntersectionPool({ rootRef: ref });
  const loadMoreImporters = useStableCallback(() => {
    const last = importers?.at(-1);
    // Nothing is requested before the first part is there or once it is complete. With a usage of
    // 120 and 50 people loaded, the next request starts after the 50th; with 120 loaded it stops.
    // A missing usage counts as 0 and stops at once.
    if (!last || importers!.length >= (invite!.usage ?? 0)) return;
    loadChatInviteImporters({ chatId, link, offsetDate: last.date, offsetUserId: last.userId });
  });
  const loadMoreRequesters = useStableCallback(() => {
    const last = requesters?.at(-1);
    if (!last || requesters!.length >= (invite!.requested ?? 0)) return;
    // The date alone would not tell apart two people who asked in the same second, so the user id
    // is sent as well.
    loadChatInviteRequesters({ chatId, link, offsetDate: last.date, offsetUserId: last.userId });
  });

  // The link is certain here, because the elements that call this are rendered only after the
  // check for the invite below.
  const copy = useStableCallback(() => copyText(link!, translate('LinkCopied')));

  // This return has to stay below the hooks, so that they run in the same order whether or not the
  // link is there.
  if (!invite) return <p className="hint">{translate('Loading')}</p>;
  const { title, usage = 0, usageLimit, expireDate, date, adminId, isRevoked } = invite;

  const renderPerson = (userId: string, status: string) => (
    <ListItem key={userId} className="chat-item-clickable" ripple onClick={() => getActions().openChat({ id: userId })}>
      <PrivateChatInfo userId={userId} status={status} forceShowSelf />
    </ListItem>
  );
  // Dates of the server are in seconds and are converted to local time before they are formatted.
  const formatDate = (seconds: number) => formatHumanDateWithTime(translate, toLocalTime(seconds));

  // The comparison uses the server's seconds on both sides, so a wrong clock on the device does
  // not make a link look expired. Only the displayed date is converted.
  function renderExpiry(endsAt: number) {
    const time = toLocalTime(endsAt);
    return (
      <p className="hint">
        {endsAt < serverNowSeconds()
          ? translate('ExpiredLink')
          : translate('LinkExpiresIn', `${formatNumericDate(translate, time)} ${formatTime(translate, time)}`)}
      </p>
    );
  }

  // With a usage of 0 and a limit of 10 the hint says that 10 people can join. Without a limit it
  // just says that nobody has joined yet.
  function renderImporters(people: AppInviteImporter[]) {
    return (
      <section>
        <h4>{usage ? translate('PeopleJoined', usage) : translate('NoOneJoined')}</h4>
        {!usage && (
          <p className="hint">
            {usageLimit ? translate('PeopleCanJoinViaLinkCount', usageLimit - usage) : translate('NoOneJoinedYet')}
          </p>
        )}
        {people.map(({ userId, date: joinedAt, isFromChatList }) =>
          renderPerson(
            userId,
            isFromChatList ? `${formatDate(joinedAt)} • ${translate('JoinedViaFolder')}` : formatDate(joinedAt),
          ),
        )}
        <ListEnd items={people} observe={observe} onLoadMore={loadMoreImporters} />
      </section>
    );
  }

  // The message that nobody has joined is left out if people are waiting, so the requests stand
  // alone. The first placeholder stands for the joined people and is skipped when requests can be
  // shown; the second appears once the joined people are there but the requests are not. A revoked
  // link shows no requests.
  return (
    <div ref={ref} className="custom-scroll">
      <section>
        <h4>{renderText(title || invite.link)}</h4>
        <div className="link-field">
          <div className="input-group">
            <input
              className="form-control"
              value={invite.link}
              readOnly
              dir="ltr"
              aria-label={translate('InviteLink')}
              onClick={copy}
            />
          </div>
          <Button size="smaller" onClick={copy}>
            {translate('CopyLink')}
          </Button>
        </div>
        {expireDate && renderExpiry(expireDate)}
      </section>
      {adminId && (
        <section>
          <h4>{translate('LinkCreatedeBy')}</h4>
          {renderPerson(adminId, formatDate(date))}
        </section>
      )}
      {!importers && !requesters?.length && <Loading onRetry={loadFirstImporters} />}
      {importers && (importers.length || !requesters?.length) && renderImporters(importers)}
      {!isRevoked && importers && !requesters && <Loading onRetry={loadFirstRequesters} />}
      {!isRevoked && Boolean(requesters?.length) && (
        <section>
          <h4>{translate(isChannel ? 'SubscribeRequests' : 'MemberRequests')}</h4>
          {requesters!.map(({ userId, date: askedAt }) => renderPerson(userId, formatDate(askedAt)))}
          <ListEnd items={requesters} observe={observe} onLoadMore={loadMoreRequesters} />
        </section>
      )}
    </div>
  );
};

export default memo(
  withGlobal<ManagementScreenProps>(
    (global, { chatId }): StateProps => ({
      inviteInfo: selectManagement(global, chatId)?.inviteInfo,
      isChannel: selectIsChannel(global, chatId),
    }),
    // While the screen slides away, it keeps its content.
    (_global, { isActive }) => isActive,
  )(InviteLinkInfo),
);
