import { lateComponent } from '../../app/lateComponent';
import type { Component } from '../../framework';
import { getActions } from '../../global';
import { NewChatMembersProgress, RightColumnContent } from '../../shared/enums';
import DaySearchButton from '../common/search/DaySearchButton';
import Loading from '../ui/placeholders/Loading';
import AddMembers, { AddMembersTitle } from './members/AddMembers';
import PollResults from './polls/PollResults';
import Profile from './profile/Profile';
import StatisticsTitle from './StatisticsTitle';
import ChatSearchField from './search/ChatSearchField';
import RightSearch from './search/RightSearch';
import GifSearch from './symbols/GifSearch';
import { GifSearchField, StickerSearchField } from './symbols/SearchFields';
import StickerSearch from './symbols/StickerSearch';
import CreateTopic from './topics/CreateTopic';
import EditTopic from './topics/EditTopic';

export type RightContentProps = {
  chatId: string;
  threadId: number;
  /** Whether this content is visible and the column open. */
  isActive: boolean;
  /** Closes the content. Escape, the browser's Back and the header call it. */
  onClose: () => void;
};

type RightContent = {
  /**
   * The language key of the title, or a component in its place, such
   * as a search field. Without it, the content renders its own header.
   */
  title?: string | Component<RightContentProps>;
  /** Controls beside the title. */
  tools?: Component<RightContentProps>;
  component: Component<RightContentProps>;
  /** Removes the content from the state. The column then shows the content below, or closes. */
  close: () => void;
  /** The content was opened from another one, so its header has an arrow. */
  isStep?: boolean;
  /** The content has several screens, and handles Escape and the browser's Back itself. */
  hasOwnWayBack?: boolean;
};

/** What the column beside the chat can show. */
export const RIGHT_CONTENTS: Record<RightColumnContent, RightContent> = {
  [RightColumnContent.ChatInfo]: {
    component: Profile,
    close: () => getActions().toggleChatInfo({ force: false }, { forceSyncOnIOs: true }),
  },
  [RightColumnContent.Management]: {
    component: lateComponent('management', 'Management', Loading),
    close: () => getActions().toggleManagement({ force: false }),
    hasOwnWayBack: true,
  },
  [RightColumnContent.Statistics]: {
    title: StatisticsTitle,
    component: lateComponent('statistics', 'Statistics', Loading),
    close: () => getActions().toggleStatistics(),
  },
  [RightColumnContent.MessageStatistics]: {
    title: 'Stats.MessageTitle',
    component: lateComponent('statistics', 'MessageStatistics', Loading),
    close: () => getActions().toggleMessageStatistics(),
    isStep: true,
  },
  [RightColumnContent.StoryStatistics]: {
    title: 'Stats.StoryTitle',
    component: lateComponent('statistics', 'StoryStatistics', Loading),
    close: () => getActions().toggleStoryStatistics(),
    isStep: true,
  },
  [RightColumnContent.BoostStatistics]: {
    title: 'Boosts',
    component: lateComponent('statistics', 'BoostStatistics', Loading),
    close: () => getActions().closeBoostStatistics(),
  },
  [RightColumnContent.AddingMembers]: {
    title: AddMembersTitle,
    component: AddMembers,
    close: () => getActions().setNewChatMembersDialogState({ newChatMembersProgress: NewChatMembersProgress.Closed }),
    isStep: true,
  },
  [RightColumnContent.CreateTopic]: {
    title: 'NewTopic',
    component: CreateTopic,
    close: () => getActions().closeCreateTopicPanel(),
  },
  [RightColumnContent.EditTopic]: {
    title: 'EditTopic',
    component: EditTopic,
    close: () => getActions().closeEditTopicPanel(),
  },
  [RightColumnContent.PollResults]: {
    title: 'PollResults',
    component: PollResults,
    close: () => getActions().closePollResults(),
  },
  [RightColumnContent.Search]: {
    title: ChatSearchField,
    tools: DaySearchButton,
    component: RightSearch,
    close: () => getActions().closeLocalTextSearch(),
  },
  [RightColumnContent.StickerSearch]: {
    title: StickerSearchField,
    component: StickerSearch,
    close: () => getActions().setStickerSearchQuery({ query: undefined }),
  },
  [RightColumnContent.GifSearch]: {
    title: GifSearchField,
    component: GifSearch,
    close: () => getActions().setGifSearchQuery({ query: undefined }),
  },
};
