/*
 * Renders the dialog for a shared folder link, and also the one shown when a folder is removed.
 * `withGlobal` takes the `chatlistModal` record of the tab and looks up the folder that it refers
 * to. From `removal` and `invite` the component derives one of three cases: a removal, an invite
 * to a folder the user does not have yet, or an invite to a folder that exists already. Heading,
 * tab preview and form follow from that case. The form hands back the chosen ids, which go to
 * `leaveChatlist` or `joinChatlistInvite`.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { selectChat, selectChatFolder, selectTabRecord } from '../../../global/selectors';
import type { TabState } from '../../../global/types';
import type { AppChatFolder } from '../../../shared/types';
import Modal from '../../ui/dialogs/Modal';
import TabList, { type TabItem } from '../../ui/tabs/TabList';
import ChatlistForm from './ChatlistForm';
import './ChatlistModal.scss';

type OwnProps = { isOpen: boolean };
type StateProps = { info?: TabState['chatlistModal']; folder?: AppChatFolder };

/**
 * Adds a shared folder and lets the user choose the chats to join.
 * When a folder is removed, it asks which of its chats to leave.
 */
const ChatlistModal = ({ isOpen, info, folder }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const close = useStableCallback(() => getActions().closeChatlistModal());
  const { invite, removal } = info ?? {};
  // An invite with a `folderId` belongs to a folder the user already has. The comparison with
  // undefined matters, since an id of 0 would fail a plain truth test.
  const isKnown = invite?.folderId !== undefined;
  const missingIds = isKnown ? invite.missingPeerIds : [];
  const missingCount = missingIds.length;
  // An existing folder goes by its local title, a new one by the title in the invite.
  const title = isKnown || removal ? folder?.title : invite?.title;

  // Removal is tested first, so it wins if both records are set. For a known folder, 3 missing
  // chats give the text for adding chats with the number 3, and 0 give the text that the folder is
  // already there.
  function getHeading() {
    if (removal) return translate('FolderLinkTitleRemove');
    if (!isKnown) return translate('FolderLinkTitleAdd');
    return missingCount ? translate('FolderLinkTitleAddChats', missingCount, 'i') : translate('FolderLinkTitleAlready');
  }

  function renderForm() {
    if (removal) {
      const { folderId, suggestedPeerIds } = removal;
      return (
        <ChatlistForm
          peerIds={suggestedPeerIds}
          description={suggestedPeerIds.length ? translate('FolderLinkSubtitleRemove', title) : undefined}
          getHeader={(count) => translate('FolderLinkHeaderChatsQuit', count, 'i')}
          getButtonText={(count) => translate(count ? 'FolderLinkButtonRemoveChats' : 'FolderLinkButtonRemove')}
          onSubmit={(peerIds) => getActions().leaveChatlist({ folderId, peerIds })}
        />
      );
    }
    // With neither a removal nor an invite there are no chats to choose, so the dialog has no
    // form.
    if (!invite) return undefined;

    const getHeader = (count: number) => translate('FolderLinkHeaderChatsJoin', count, 'i');
    const join = (peerIds: string[]) => getActions().joinChatlistInvite({ invite, peerIds });
    // For a new folder, all chats of the invite are offered. The strict comparison with false
    // counts a chat as joined only if it is in the global state; for an unknown chat the optional
    // chain gives undefined.
    if (invite.folderId === undefined) {
      return (
        <ChatlistForm
          peerIds={invite.peerIds}
          joinedIds={invite.peerIds.filter((id) => selectChat(getGlobal(), id)?.isNotJoined === false)}
          description={translate('FolderLinkSubtitle', title)}
          isChoiceNeeded
          getHeader={getHeader}
          getButtonText={() => translate('FolderLinkButtonAdd', title)}
          onSubmit={join}
        />
      );
    }
    // For an existing folder, only the missing chats are offered. If 2 of 3 are chosen, `join`
    // gets those 2 ids. If none is chosen, the button reads OK and submitting calls no action,
    // because a length of 0 ends the `&&` expression.
    return (
      <ChatlistForm
        peerIds={missingIds}
        description={
          missingCount
            ? translate('FolderLinkSubtitleChats', [missingCount, title], undefined, missingCount)
            : translate('FolderLinkSubtitleAlready', title)
        }
        alreadyIds={invite.alreadyPeerIds}
        getHeader={getHeader}
        getButtonText={(count) => (count ? translate('FolderLinkButtonJoinPlural', count, 'i') : translate('OK'))}
        onSubmit={(peerIds) => peerIds.length && join(peerIds)}
      />
    );
  }

  // The tabs are a mere picture of the folder bar: the new folder sits at index 1 between two
  // sample labels. Since the container is inert, the tabs cannot be clicked or focused and the
  // switch handler can stay empty.
  const tabs: TabItem[] = [
    { title: translate('FolderLinkPreviewLeft') },
    { title: title ?? '', badgeCount: missingCount, isBadgeActive: true },
    { title: translate('FolderLinkPreviewRight') },
  ];

  return (
    <Modal isOpen={isOpen} className="ChatlistModal" title={getHeading()} hasCloseButton isSlim onClose={close}>
      <div className="tabs-preview" aria-hidden inert>
        <TabList tabs={tabs} areFolders activeTab={1} onSwitchTab={() => undefined} />
      </div>
      {renderForm()}
    </Modal>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const info = selectTabRecord(global).chatlistModal;
    // Removal comes before the invite here too, as in the component. An invite to a new folder has
    // no id, so nothing is looked up and the title comes from the invite.
    const folderId = info?.removal?.folderId ?? info?.invite?.folderId;
    return { info, folder: folderId === undefined ? undefined : selectChatFolder(global, folderId) };
  })(ChatlistModal),
);
