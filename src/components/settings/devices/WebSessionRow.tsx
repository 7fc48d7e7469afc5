/*
 * Renders a connected website as a list row with the bot's avatar and name, the time of last
 * activity and the technical details. The parent passes the session and gets its hash back on a
 * click, while the bot is looked up in the global state.
 */
import Vexel, { memo, useMemo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getUserFullName } from '../../../global/helpers';
import { selectUser } from '../../../global/selectors';
import { formatPastTimeShort } from '../../../shared/formats/dateFormats';
import type { AppUser, AppWebSession } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import ListItem, { type ContextMenuAction } from '../../ui/lists/ListItem';

type OwnProps = { session: AppWebSession; onOpen: (hash: string) => void };
/** The bot through which the user has signed in on the website. */
type StateProps = { bot?: AppUser };

const WebSessionRow = ({ session, onOpen, bot }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { hash, domain, browser, platform, ip, region, dateActive } = session;

  // Disconnects the website straight from the row, without opening the dialog. The list is rebuilt
  // only for another hash or language.
  const contextActions = useMemo(
    (): ContextMenuAction[] => [
      {
        title: translate('AuthSessions.LogOut'),
        icon: 'stop',
        destructive: true,
        handler: () => getActions().terminateWebAuthorization({ hash }),
      },
    ],
    [hash, translate],
  );
  const open = useStableCallback(() => onOpen(hash));

  // Empty parts are dropped along with their commas: without a browser, the text is just the
  // domain and the platform. The title is missing while the bot is unknown.
  return (
    <ListItem
      className="SessionRow"
      ripple
      multiline
      leftElement={<Avatar peer={bot} size="tiny" />}
      contextActions={contextActions}
      onClick={open}
    >
      <span className="date">
        <bdi>{formatPastTimeShort(translate, dateActive * 1000)}</bdi>
      </span>
      {bot && <span className="title">{getUserFullName(bot)}</span>}
      <span className="subtitle app">{[domain, browser, platform].filter(Boolean).join(', ')}</span>
      <span className="subtitle">{`${ip} ${region}`}</span>
    </ListItem>
  );
};

/**
 * Each row selects its own bot by the `botId` of its session, so the list above needs to pass only
 * sessions.
 */
export default memo(
  withGlobal<OwnProps>((global, { session }): StateProps => ({ bot: selectUser(global, session.botId) }))(
    WebSessionRow,
  ),
);
