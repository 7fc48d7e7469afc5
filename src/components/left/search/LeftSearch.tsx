/*
 * Shows the search results under a row of tabs. The chosen tab is kept in the global state: a
 * click sends an action, the new `content` comes back as a prop, and the transition slides to the
 * pane with that key. One pane holds chats and messages, the others hold a single type of media.
 */
import Vexel, { memo, useHistoryLayer, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectGlobalSearch } from '../../../global/selectors';
import type { SharedMediaType } from '../../../global/types';
import { GlobalSearchContent } from '../../../shared/enums';
import TabList from '../../ui/tabs/TabList';
import Transition from '../../ui/transitions/Transition';
import SearchChats from './SearchChats';
import SearchMediaResults from './SearchMediaResults';
import './LeftSearch.scss';

type OwnProps = { isActive: boolean; onReset: () => void };
type StateProps = { content: GlobalSearchContent; isInChat: boolean };

/**
 * `ChatList` has no entry, and this is how `renderContent` knows that it must draw `SearchChats`.
 */
const MEDIA_TYPES: Partial<Record<GlobalSearchContent, SharedMediaType>> = {
  [GlobalSearchContent.Media]: 'media',
  [GlobalSearchContent.Links]: 'links',
  [GlobalSearchContent.Files]: 'documents',
  [GlobalSearchContent.Music]: 'audio',
  [GlobalSearchContent.Voice]: 'voice',
};

// The tabs have the order of `GlobalSearchContent`.
const MEDIA_TABS = ['SharedMediaTab2', 'SharedLinksTab2', 'SharedFilesTab2', 'SharedMusicTab2', 'SharedVoiceTab2'].map(
  (title) => ({ title }),
);
const TABS = [{ title: 'SearchAllChatsShort' }, ...MEDIA_TABS];
/**
 * Both lists have the same length and order, so a tab keeps its index when a chat is chosen. Only
 * the first title differs.
 */
const TABS_IN_CHAT = [{ title: 'All Messages' }, ...MEDIA_TABS];

/** Searches for chats, people and messages, in all chats or in a chosen one. */
const LeftSearch = ({ isActive, onReset, content, isInChat }: OwnProps & StateProps) => {
  const { isRtl } = useTranslateFunction();
  useHistoryLayer({ isActive, onBack: onReset });

  // While the panes slide, the old and the new one can both be drawn. The type therefore comes
  // from the `key` of the pane and not from `content`, which already names the new tab.
  const renderContent = useStableCallback((isShown: boolean, _isFrom: boolean, key: number) => {
    const type = MEDIA_TYPES[key as GlobalSearchContent];
    const props = { isActive: isActive && isShown };
    return type ? <SearchMediaResults type={type} {...props} /> : <SearchChats onReset={onReset} {...props} />;
  });

  return (
    <div className="LeftSearch-results">
      <TabList tabs={isInChat ? TABS_IN_CHAT : TABS} activeTab={content} onSwitchTab={selectContent} />
      <Transition name={isRtl ? 'slideOptimizedRtl' : 'slideOptimized'} activeKey={content} renderCount={TABS.length}>
        {renderContent}
      </Transition>
    </div>
  );
};

function selectContent(content: GlobalSearchContent) {
  getActions().setGlobalSearchContent({ content });
}

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    // Before a tab has been chosen, the chat list is shown.
    const { currentContent = GlobalSearchContent.ChatList, chatId } = selectGlobalSearch(global)!;
    return { content: currentContent, isInChat: Boolean(chatId) };
  })(LeftSearch),
);
