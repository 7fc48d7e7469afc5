/*
 * Renders one row of the blocked list, for a person or a group, with a menu action to unblock. The
 * row gets just an id from its parent and takes the user and the phone codes from the global
 * state. The kind of id decides which info component is drawn, and the phone number or username is
 * passed on for people alone.
 */
import Vexel, { memo, useMemo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getMainUsername } from '../../../global/helpers';
import { selectUser } from '../../../global/selectors';
import { formatPhoneNumberWithCode } from '../../../shared/formats/phoneNumbers';
import { isUserId } from '../../../shared/peerIds';
import type { AppCountry, AppUser } from '../../../shared/types';
import GroupChatInfo from '../../common/peers/GroupChatInfo';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import ListItem, { type ContextMenuAction } from '../../ui/lists/ListItem';

type OwnProps = { peerId: string };
type StateProps = { user?: AppUser; countries: AppCountry[] };

/** A blocked person, who can be unblocked from the menu. */
const BlockedPeer = ({ peerId, user, countries }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const username = user && getMainUsername(user);
  // The phone number wins over the username. With neither, or before the user is known, there is
  // no status text.
  const status = user?.phoneNumber
    ? formatPhoneNumberWithCode(countries, user.phoneNumber)
    : username && `@${username}`;

  // Memoized so that the row gets the same array until the peer or the language function changes.
  const contextActions = useMemo(
    (): ContextMenuAction[] => [
      {
        title: translate('Unblock'),
        icon: 'unlock',
        handler: () => getActions().unblockUser({ userId: peerId }),
      },
    ],
    [peerId, translate],
  );

  return (
    <ListItem className="chat-item-clickable" ripple contextActions={contextActions}>
      {isUserId(peerId) ? (
        <PrivateChatInfo userId={peerId} status={status} noStatusOrTyping />
      ) : (
        <GroupChatInfo chatId={peerId} noStatusOrTyping />
      )}
    </ListItem>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { peerId }): StateProps => ({
      user: selectUser(global, peerId),
      countries: global.countryList.phoneCodes,
    }),
  )(BlockedPeer),
);
