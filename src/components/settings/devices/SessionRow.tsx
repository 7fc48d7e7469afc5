/*
 * Renders a session as a list row with its device icon, app, address and location. Rows of other
 * sessions open the details on click and offer to end the session in the context menu, whereas the
 * row of the current session is static.
 */
import Vexel, { memo, useMemo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { formatPastTimeShort } from '../../../shared/formats/dateFormats';
import type { AppSession } from '../../../shared/types';
import ListItem, { type ContextMenuAction } from '../../ui/lists/ListItem';
import { findDeviceIcon } from './deviceIcon';
import { describeApp, describeLocation } from './sessionTexts';

type OwnProps = {
  session: AppSession;
  /** Undefined for the current session, which has no details. */
  onOpen?: (hash: string) => void;
};

const SessionRow = ({ session, onOpen }: OwnProps) => {
  const translate = useTranslateFunction();
  const { hash, deviceModel, ip, dateActive, isCurrent } = session;

  // The hash is a dependency so that the menu can't end a session that the row showed earlier.
  const contextActions = useMemo(
    (): ContextMenuAction[] => [
      {
        title: translate('Terminate'),
        icon: 'stop',
        destructive: true,
        handler: () => getActions().terminateAuthorization({ hash }),
      },
    ],
    [hash, translate],
  );
  const open = useStableCallback(() => onOpen?.(hash));

  return (
    <ListItem
      className="SessionRow"
      ripple={!isCurrent}
      multiline
      icon={`device-${findDeviceIcon(session)}`}
      iconClassName="device-icon"
      isStatic={isCurrent}
      inactive={isCurrent}
      contextActions={isCurrent ? undefined : contextActions}
      onClick={isCurrent ? undefined : open}
    >
      {!isCurrent && (
        <span className="date">
          <bdi>{formatPastTimeShort(translate, dateActive * 1000)}</bdi>
        </span>
      )}
      <span className="title">{deviceModel}</span>
      <span className="subtitle app">{describeApp(session)}</span>
      <span className="subtitle">{`${ip}${isCurrent ? ' -' : ''} ${describeLocation(session)}`}</span>
    </ListItem>
  );
};

export default memo(SessionRow);
