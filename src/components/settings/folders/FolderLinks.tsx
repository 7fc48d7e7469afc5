/*
 * Lists the invite links of the edited folder and starts the creation of new ones. Clicks on the
 * add row and on a link both pass through `saveFirst`, which hands the folder's id to the next
 * step, either at once or after saving. A new link must then pass the checks in `createLink`,
 * while an existing one goes straight to `openShareScreen`.
 */
import Vexel, { memo, useDeferredEffect, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { selectCanShareFolder, selectChatFolder, selectFolderLinkLimit } from '../../../global/selectors';
import type { FoldersState } from '../../../global/types';
import { SettingsScreens } from '../../../shared/enums';
import type { AppChatlistInvite } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import ListItem from '../../ui/lists/ListItem';
import './FolderLinks.scss';

type OwnProps = { state: FoldersState; isActive: boolean; onScreenSelect: (screen: SettingsScreens) => void };
/**
 * `invites` is undefined until the links are loaded, which differs from an empty list: only the
 * former triggers a request.
 */
type StateProps = { invites?: AppChatlistInvite[]; isChatList?: boolean };

/** The invite links of a folder. */
const FolderLinks = ({ state, isActive, onScreenSelect, invites, isChatList }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { folderId, isTouched } = state;

  const areInvitesMissing = isActive && isChatList && !invites;
  useDeferredEffect(() => {
    // `isChatList` is only set when there is a `folderId`, so the assertion holds.
    if (areInvitesMissing) getActions().loadChatlistInvites({ folderId: folderId! });
  }, [areInvitesMissing, folderId]);

  const openShareScreen = useStableCallback((id: number, url?: string) => {
    // Saving takes time, and the user may have left the editor before it ends. The share screen
    // must not open then.
    if (!isActive) return;
    getActions().openShareChatFolderModal({ folderId: id, url, noRequestNextScreen: true });
    onScreenSelect(SettingsScreens.FoldersShare);
  });

  /**
   * Saves the folder first if it has changes, because the server creates the link for its own version of the folder.
   */
  function saveFirst(goOn: (id: number) => void) {
    // A new folder has no id before it is saved, so `goOn` takes the id as an argument instead of
    // reading `folderId`.
    if (folderId === undefined || isTouched) getActions().saveEditedFolder({ onSaved: goOn });
    else goOn(folderId);
  }

  // Runs after saving, so the checks read the current global state and not the props of an earlier
  // render. A folder that can't be shared gets its message first, even if a limit is reached as
  // well.
  const createLink = useStableCallback((id: number) => {
    const limit = selectFolderLinkLimit(getGlobal(), id);
    if (!selectCanShareFolder(getGlobal(), id)) {
      getActions().showNotification({ message: translate('ChatList.Filter.InviteLink.IncludeExcludeError') });
    } else if (limit) {
      getActions().openLimitReachedModal({ limit });
    } else {
      openShareScreen(id);
    }
  });

  return (
    <section className="FolderLinks">
      <h4>{translate('FolderLinkScreen.Title')}</h4>
      <ListItem className="adds-more" icon="add" onClick={() => saveFirst(createLink)}>
        {translate('ChatListFilter.CreateLinkNew')}
      </ListItem>
      {invites?.map(({ url, title, peerIds }) => (
        <ListItem key={url} icon="link" multiline narrow onClick={() => saveFirst((id) => openShareScreen(id, url))}>
          <span className="title">{renderText(title || url.replace('https://', ''))}</span>
          <span className="subtitle">{translate('ChatListFilter.LinkLabelChatCount', peerIds.length, 'i')}</span>
        </ListItem>
      ))}
    </section>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { state: { folderId } }): StateProps => {
    if (folderId === undefined) return {};
    return {
      invites: global.chatFolders.invites[folderId],
      isChatList: selectChatFolder(global, folderId)?.isChatList,
    };
  })(FolderLinks),
);
