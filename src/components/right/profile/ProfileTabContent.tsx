/*
 * Chooses the list for the current tab. The same `observe` goes to whichever list is shown, so its
 * blocks are measured against the scroller of the whole page.
 */
import Vexel, { memo, type ObserveFn } from '../../../framework';
import type { ProfileTabType } from '../../../global/types';
import CommonChats from './CommonChats';
import Members from './Members';
import ProfileStories from './ProfileStories';
import SharedMessages from './SharedMessages';
import SimilarChannels from './SimilarChannels';

type OwnProps = { chatId: string; threadId: number; type: ProfileTabType; observe: ObserveFn };

const ProfileTabContent = ({ chatId, threadId, type, observe }: OwnProps) => {
  switch (type) {
    case 'stories':
    case 'storiesArchive':
      return <ProfileStories peerId={chatId} isArchive={type === 'storiesArchive'} observe={observe} />;
    case 'members':
      return <Members chatId={chatId} observe={observe} />;
    case 'commonChats':
      return <CommonChats userId={chatId} observe={observe} />;
    case 'similarChannels':
      return <SimilarChannels chatId={chatId} observe={observe} />;
    // The cases above narrow `type` to the kinds of shared media. A new tab type of another kind
    // would cause a type error here until it has its own case.
    default:
      return <SharedMessages chatId={chatId} threadId={threadId} type={type} observe={observe} />;
  }
};

export default memo(ProfileTabContent);
