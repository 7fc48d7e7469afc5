/*
 * Shows one invite link of a folder together with a picker for the chats it shares. Without a
 * `url` in the share state the screen requests a new link as soon as it is active, and the `url`
 * arrives later through the global state. The selection starts from the chats of the link, and
 * edits stay local until they are saved. Leaving the screen drops these edits and closes the share
 * state.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useMemo,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { isChatChannel } from '../../../global/helpers';
import {
  selectBot,
  selectCanInviteToChat,
  selectChat,
  selectChatFolder,
  selectTabRecord,
} from '../../../global/selectors';
import type { TabState } from '../../../global/types';
import { dedupe, EMPTY_LIST, splitByPredicate } from '../../../shared/collections';
import type { SettingsScreens } from '../../../shared/enums';
import { isUserId } from '../../../shared/peerIds';
import type { AppChatFolder, AppChatlistInvite } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import InviteLinkField from '../../common/InviteLinkField';
import Picker from '../../common/picker/Picker';
import ScreenIntro from '../../common/screens/ScreenIntro';
import type { ScreenProps } from '../../common/screens/screenTable';
import Button from '../../ui/Button';
import { useEdits } from '../../ui/helpers/useEdits';
import SaveButton from '../../ui/SaveButton';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive' | 'onBack'>;
type StateProps = {
  shareScreen?: TabState['shareFolderScreen'];
  folder?: AppChatFolder;
  invites?: AppChatlistInvite[];
};

/** Creates or changes an invite link of a folder, and selects the chats that it includes. */
const FolderShare = ({ isActive, onBack, shareScreen, folder, invites }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { folderId, url, isLoading } = shareScreen ?? {};
  // Tells a request that ended without a link from one that hasn't started yet. Only in the former
  // case does the button for another attempt appear instead of the loading text.
  const [wasAskedFor, setWasAskedFor] = useState(false);

  const createLink = useStableCallback(() => {
    setWasAskedFor(true);
    getActions().createChatlistInvite({ folderId: folderId! });
  });
  // A failed request changes none of the dependencies, so it isn't repeated by itself. When the
  // `url` arrives, the cleanup runs, and the selection starts again from the chats of the new
  // link. `forgetEdits` is declared further down, which works because the cleanup only runs after
  // the render.
  useDeferredEffect(() => {
    if (isActive && folderId !== undefined && !url) createLink();
    return () => {
      setWasAskedFor(false);
      forgetEdits();
    };
  }, [isActive, folderId, url]);
  // The cleanup runs when the screen becomes inactive or is unmounted, so the next opening doesn't
  // find the former link.
  useDeferredEffect(() => (isActive ? () => getActions().closeShareChatFolderModal() : undefined), [isActive]);

  // The server doesn't tell when another device has changed the link.
  const isLinkOpen = isActive && Boolean(url);
  useDeferredEffect(() => {
    if (isLinkOpen) getActions().loadChatlistInvites({ folderId: folderId! });
  }, [isLinkOpen, folderId]);

  // A pinned chat may also be among the included ones. The picker needs each id just once.
  const chatIds = useMemo(
    () => folder && dedupe([...folder.includedChatIds, ...(folder.pinnedChatIds ?? EMPTY_LIST)]),
    [folder],
  );
  // Chats to which the user can't invite others stay visible in the picker, but locked.
  const [availableIds, lockedIds] = useMemo(
    () => splitByPredicate(chatIds ?? EMPTY_LIST, (id) => selectCanInviteToChat(getGlobal(), id)),
    [chatIds],
  );
  // There are three cases. A known link gives its own chats, a link whose invite isn't loaded yet
  // gives none, and before there is a link all available chats are preselected. For chats A, B and
  // C with C locked, the screen starts with A and B.
  const sharedIds = invites?.find((invite) => invite.url === url)?.peerIds ?? (url ? EMPTY_LIST : availableIds);
  const { value: selectedIds, edit, forgetEdits } = useEdits(sharedIds);
  // This compares references, not contents: without edits, `selectedIds` is the same array as
  // `sharedIds`.
  const hasChanged = selectedIds !== sharedIds;

  const explainLock = useStableCallback((id: string) => {
    getActions().showNotification({ message: translate(`FolderLinkScreen.AlertTextUnavailable${getLockKind(id)}`) });
  });
  // Leaves at once, without waiting for the result of the deletion.
  const revoke = useStableCallback(() => {
    getActions().deleteChatlistInvite({ folderId: folderId!, url: url! });
    onBack();
  });
  const save = useStableCallback(() => {
    getActions().editChatlistInvite({
      folderId: folderId!,
      formerIds: sharedIds,
      peerIds: selectedIds,
      url: url!,
    });
  });

  if (!folder) return undefined;
  // `isLoading` covers both creating and changing a link. Only with a `url` does it mean that
  // changes are being saved.
  const isSaving = Boolean(isLoading && url);

  // The link is disabled while there are unsaved changes, because it would not yet share the chats
  // that are selected on the screen.
  const head = (
    <section className="FolderShare">
      <ScreenIntro animation="FoldersShare">
        <p>
          {renderText(
            translate(
              'FolderLinkScreen.TitleDescriptionSelected',
              [folder.title, selectedIds.length],
              undefined,
              selectedIds.length,
            ),
            ['simple_markdown', 'emoji'],
          )}
        </p>
      </ScreenIntro>
      {wasAskedFor && !url && !isLoading ? (
        <Button onClick={createLink}>{translate('ChatListFilter.CreateLinkNew')}</Button>
      ) : (
        <InviteLinkField
          link={url ?? translate('Loading')}
          isDisabled={!url || !selectedIds.length || hasChanged}
          withShare
          onRevoke={url ? revoke : undefined}
        />
      )}
    </section>
  );

  // The save button stays visible during saving even if `hasChanged` is already false. A link
  // without chats can't be saved, so an empty selection disables the button.
  return (
    <div className="with-floating-button">
      <Picker
        head={head}
        isRoundCheckbox
        itemsTitle={translate('FilterChats')}
        itemIds={chatIds}
        selectedIds={selectedIds}
        unavailableIds={lockedIds}
        onSelectedIdsChange={(ids) => edit(() => ids)}
        onDisabledClick={explainLock}
      />
      <SaveButton
        isShown={isActive && Boolean(url) && (isSaving || hasChanged)}
        isSaving={isSaving}
        disabled={!selectedIds.length}
        ariaLabel={translate('Save changes')}
        onClick={save}
      />
    </div>
  );
};

/**
 * The result completes a translation key in `explainLock`: a channel gives
 * `FolderLinkScreen.AlertTextUnavailablePublicChannel`. A chat that isn't found counts as a group.
 */
function getLockKind(chatId: string) {
  if (isUserId(chatId)) return selectBot(getGlobal(), chatId) ? 'Bot' : 'User';
  const chat = selectChat(getGlobal(), chatId);
  return chat && isChatChannel(chat) ? 'PublicChannel' : 'PublicGroup';
}

export default memo(
  withGlobal<OwnProps>(
    (global): StateProps => {
      const shareScreen = selectTabRecord(global).shareFolderScreen;
      // Without a share state there is no folder either, and the component renders nothing.
      if (!shareScreen) return {};
      return {
        shareScreen,
        folder: selectChatFolder(global, shareScreen.folderId),
        invites: global.chatFolders.invites[shareScreen.folderId],
      };
    },
    // While the screen slides away, it keeps its content.
    (global) => Boolean(selectTabRecord(global).shareFolderScreen),
  )(FolderShare),
);
