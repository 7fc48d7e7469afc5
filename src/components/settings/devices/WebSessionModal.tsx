/*
 * Renders the dialog for one connected website, with its bot, domain, browser, address and region.
 * A session passed by the parent opens it, and undefined closes it. Disconnecting dispatches an
 * action and closes the dialog right away.
 */
import Vexel, { memo, usePreviousWhileEmpty, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { getUserFullName } from '../../../global/helpers';
import { selectUser } from '../../../global/selectors';
import type { AppWebSession } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import Modal from '../../ui/dialogs/Modal';
import SessionModalHeader from './SessionModalHeader';
import './SessionModal.scss';

type OwnProps = { session?: AppWebSession; onClose: () => void };

/** Shows the details of a website on which the user has signed in. */
const WebSessionModal = ({ session: openSession, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  // While the dialog closes, it still shows a website that has just been disconnected.
  const session = usePreviousWhileEmpty(openSession, true);

  // Uses the remembered session, which is set whenever the button is on screen, because nothing is
  // rendered without one.
  const end = useStableCallback(() => {
    getActions().terminateWebAuthorization({ hash: session!.hash });
    onClose();
  });

  // Nothing is rendered until a website has been opened. The hooks stand above this line because
  // their order must not vary between renders.
  if (!session) return undefined;
  // The bot is read once per render, without a subscription to the global state. If it isn't
  // known, the heading is left out and the avatar gets no peer.
  const bot = selectUser(getGlobal(), session.botId);

  return (
    <Modal
      isOpen={Boolean(openSession)}
      className="SessionModal"
      ariaLabel={translate('WebSessionsTitle')}
      header={
        <SessionModalHeader
          title={translate('WebSessionsTitle')}
          endLabel={translate('AuthSessions.LogOut')}
          onEnd={end}
          onClose={onClose}
        />
      }
      onClose={onClose}
    >
      <Avatar peer={bot} size="large" />
      {bot && <h3 dir="auto">{getUserFullName(bot)}</h3>}
      <p className="date">{session.domain}</p>
      <dl>
        <dt>{translate('AuthSessions.View.Browser')}</dt>
        <dd>
          <bdi>{session.browser}</bdi>
        </dd>
        <dt>{translate('SessionPreview.Ip')}</dt>
        <dd>
          <bdi>{session.ip}</bdi>
        </dd>
        <dt>{translate('SessionPreview.Location')}</dt>
        <dd>
          <bdi>{session.region}</bdi>
        </dd>
      </dl>
      <p className="note">{translate('AuthSessions.View.LocationInfo')}</p>
    </Modal>
  );
};

export default memo(WebSessionModal);
