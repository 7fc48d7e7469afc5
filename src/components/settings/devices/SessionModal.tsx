/*
 * Renders the dialog for one session: device, last activity, app, address and location, followed
 * by switches for secret chats and calls. The parent opens it by passing a session and closes it
 * by passing undefined. Ending the session and changing a switch are both dispatched as actions,
 * and the new values come back through the `session` prop.
 */
import Vexel, { memo, usePreviousWhileEmpty, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { formatFullDateTime } from '../../../shared/formats/dateFormats';
import type { AppSession } from '../../../shared/types';
import Switcher from '../../ui/choices/Switcher';
import Modal from '../../ui/dialogs/Modal';
import Icon from '../../ui/Icon';
import ListItem from '../../ui/lists/ListItem';
import { findDeviceIcon } from './deviceIcon';
import SessionModalHeader from './SessionModalHeader';
import { describeApp, describeLocation } from './sessionTexts';
import './SessionModal.scss';

type OwnProps = { session?: AppSession; onClose: () => void };

/** Shows the details of a session, and its settings. */
const SessionModal = ({ session: openSession, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  // While the dialog closes, it still shows a session that has just ended.
  const session = usePreviousWhileEmpty(openSession, true);

  // The assertion holds because the button that calls this is only rendered after the check for a
  // missing session below.
  const end = useStableCallback(() => {
    getActions().terminateAuthorization({ hash: session!.hash });
    onClose();
  });

  // This return has to stay below the hooks, which must run in the same order on every render.
  if (!session) return undefined;
  const { hash, deviceModel, dateActive, ip, areCallsEnabled, areSecretChatsEnabled } = session;

  // `change` holds just the one setting, already inverted by the caller. If calls are enabled, a
  // click sends `areCallsEnabled: false` with the hash and leaves the setting for secret chats
  // out.
  function renderSwitch(
    title: string,
    isOn: boolean,
    change: { areCallsEnabled?: boolean; areSecretChatsEnabled?: boolean },
  ) {
    // The click is handled by the list item, so the switcher is inactive and merely displays the
    // value. It flips when the session in the global state changes.
    return (
      <ListItem isChecked={isOn} onClick={() => getActions().changeSessionSettings({ hash, ...change })}>
        <span className="switch-title">{translate(title)}</span>
        <Switcher label="On" checked={isOn} inactive />
      </ListItem>
    );
  }

  // `isOpen` follows the prop, while the content uses the remembered session, so the dialog can
  // close without going blank. `dateActive` is in seconds and is multiplied to get milliseconds.
  return (
    <Modal
      isOpen={Boolean(openSession)}
      className="SessionModal"
      ariaLabel={translate('SessionPreview.Title')}
      header={
        <SessionModalHeader
          title={translate('SessionPreview.Title')}
          endLabel={translate('SessionPreview.TerminateSession')}
          onEnd={end}
          onClose={onClose}
        />
      }
      onClose={onClose}
    >
      <div className="device-picture" aria-hidden>
        <Icon name={`device-${findDeviceIcon(session)}`} />
      </div>
      <h3 dir="auto">{deviceModel}</h3>
      <p className="date">
        <span className="visually-hidden">{translate('PrivacySettings.LastSeen')} </span>
        {formatFullDateTime(dateActive * 1000, translate.code, true, translate.timeFormat)}
      </p>
      <dl>
        <dt>{translate('SessionPreview.App')}</dt>
        <dd>
          <bdi>{describeApp(session)}</bdi>
        </dd>
        <dt>{translate('SessionPreview.Ip')}</dt>
        <dd>
          <bdi>{ip}</bdi>
        </dd>
        <dt>{translate('SessionPreview.Location')}</dt>
        <dd>
          <bdi>{describeLocation(session)}</bdi>
        </dd>
      </dl>
      <p className="note">{translate('SessionPreview.IpDesc')}</p>
      <h4>{translate('AuthSessions.View.AcceptTitle')}</h4>
      {renderSwitch('SessionPreview.Accept.Secret', areSecretChatsEnabled, {
        areSecretChatsEnabled: !areSecretChatsEnabled,
      })}
      {renderSwitch('SessionPreview.Accept.Calls', areCallsEnabled, { areCallsEnabled: !areCallsEnabled })}
    </Modal>
  );
};

export default memo(SessionModal);
