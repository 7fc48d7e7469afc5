/*
 * Shows one side of a folder's filters, the included or the excluded one depending on `mode`. The
 * selected chat types come first, then the selected chats, cut to a few rows until the user
 * expands the list. The filters are read from the edited folder in `state`, and the component
 * changes nothing in them itself. A click on the add row dispatches the matching edit action and
 * then switches to the picker's screen.
 */
import Vexel, { memo, useEffectWithPrevious, useMemo, useState, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { selectIsChatListed } from '../../../global/selectors';
import type { FoldersState, GlobalState } from '../../../global/types';
import { SettingsScreens } from '../../../shared/enums';
import { isUserId } from '../../../shared/peerIds';
import GroupChatInfo from '../../common/peers/GroupChatInfo';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import ListItem from '../../ui/lists/ListItem';
import ShowMoreButton from '../../ui/ShowMoreButton';
import { CHAT_TYPES, type FolderFilterMode, selectChatFilters } from './chatFilters';
import './FolderChats.scss';

type OwnProps = {
  mode: FolderFilterMode;
  state: FoldersState;
  isFromChatList: boolean;
  error?: string;
  onScreenSelect: (screen: SettingsScreens) => void;
};
/**
 * The component never reads the content of `listIds`. It is a prop so that a change of the chat
 * lists runs the filter below again, which itself reads them through `getGlobal()`.
 */
type StateProps = { listIds: GlobalState['chats']['listIds'] };

const MAX_ROWS = 5;

const {
  FoldersIncludedChats,
  FoldersIncludedChatsFromChatList,
  FoldersExcludedChats,
  FoldersExcludedChatsFromChatList,
} = SettingsScreens;

const TEXTS = {
  included: { title: 'FilterInclude', action: 'editIncludeFilters' },
  excluded: { title: 'FilterExclude', action: 'editExcludeFilters' },
} as const;

/**
 * The second screen of each pair is for an editor that was opened from the chat list. `openPicker`
 * chooses by position, so the order matters.
 */
const PICKER_SCREENS = {
  included: [FoldersIncludedChats, FoldersIncludedChatsFromChatList],
  excluded: [FoldersExcludedChats, FoldersExcludedChatsFromChatList],
} as const;

/** The list of chats that a folder includes or excludes. */
const FolderChats = ({ mode, state, isFromChatList, error, onScreenSelect, listIds }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isExpanded, setIsExpanded] = useState(false);
  useEffectWithPrevious(() => setIsExpanded(false), [state.editId]);

  // Without stored ids this returns a new empty array on each call, so the memo below depends on
  // `state.folder` instead. `mode` can be left out there because the editor renders a separate
  // instance for each mode.
  const { selectedChatIds, selectedChatTypes } = selectChatFilters(state.folder, mode);
  // Only shows chats that are in the user's lists. The others stay in the folder when it is saved.
  const chatIds = useMemo(
    () => selectedChatIds.filter((id) => selectIsChatListed(getGlobal(), id)),
    [state.folder, listIds],
  );
  // Types take their rows first, and chats get the rest: with 2 types and 7 chats, 3 chats are
  // shown and 4 are hidden. `Math.max` matters because `slice` would count a negative end from the
  // back of the array.
  const shownIds = isExpanded ? chatIds : chatIds.slice(0, Math.max(0, MAX_ROWS - selectedChatTypes.length));
  const hiddenCount = chatIds.length - shownIds.length;

  function openPicker() {
    getActions().foldersDispatch({ type: TEXTS[mode].action });
    onScreenSelect(PICKER_SCREENS[mode][isFromChatList ? 1 : 0]);
  }

  return (
    <section className="FolderChats">
      <h4>{translate(TEXTS[mode].title)}</h4>
      {error && (
        <p className="error" role="alert">
          {error}
        </p>
      )}
      <ListItem className="adds-more" icon="add" onClick={openPicker}>
        {translate('FilterAddChats')}
      </ListItem>
      {CHAT_TYPES[mode]
        .filter(({ key }) => selectedChatTypes.includes(key))
        .map(({ key, icon, title }) => (
          <ListItem key={key} icon={icon} narrow isStatic inactive>
            {translate(title)}
          </ListItem>
        ))}
      {shownIds.map((id) => (
        <ListItem key={id} className="chat-item-clickable" narrow isStatic inactive>
          {isUserId(id) ? (
            <PrivateChatInfo userId={id} avatarSize="small" noStatusOrTyping />
          ) : (
            <GroupChatInfo chatId={id} avatarSize="small" noStatusOrTyping />
          )}
        </ListItem>
      ))}
      {hiddenCount > 0 && <ShowMoreButton count={hiddenCount} itemName="chat" onClick={() => setIsExpanded(true)} />}
    </section>
  );
};

export default memo(withGlobal<OwnProps>(({ chats }): StateProps => ({ listIds: chats.listIds }))(FolderChats));
