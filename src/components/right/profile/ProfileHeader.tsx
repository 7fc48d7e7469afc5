/*
 * Shows a title bar that follows the scroll position of the profile. The parent passes a tab type
 * only while the page is scrolled down. Without one, the bar has the profile's title and the
 * permitted tools. With one, it has a section heading and a way back. The type is first reduced to
 * a place, which serves as the key of the transition and picks the heading. The store part works
 * out the title and the permissions for a user, a chat or a single topic.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getCanAddContact, getCanManageTopic, isDeletedUser } from '../../../global/helpers';
import {
  selectCanManage,
  selectChat,
  selectChatFullInfo,
  selectIsCurrentUser,
  selectUser,
} from '../../../global/selectors';
import type { ProfileTabType } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import type { IconName } from '../../../shared/types';
import { selectProfileTitle } from '../../common/profile/selectProfileTitle';
import IconButton from '../../ui/IconButton';
import Transition from '../../ui/transitions/Transition';
import RightHeader from '../RightHeader';

type OwnProps = {
  chatId: string;
  threadId: number;
  /** The tab that is scrolled up to the header. Undefined at the top of the page. */
  type?: ProfileTabType;
  onClose: () => void;
};

type StateProps = {
  title: string;
  isSelf: boolean;
  canAddContact: boolean;
  canManage: boolean;
  canEditTopic: boolean;
  canViewStatistics: boolean;
};

/**
 * Several tabs can share one place. Going from media to links keeps the key at 3, so the heading
 * stays and no transition runs.
 */
enum Place {
  Top = 0,
  Members = 1,
  Stories = 2,
  Shared = 3,
}

const ProfileHeader = ({
  chatId,
  threadId,
  type,
  onClose,
  title,
  isSelf,
  canAddContact,
  canManage,
  canEditTopic,
  canViewStatistics,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const titles: Record<Place, string> = {
    [Place.Top]: title,
    [Place.Members]: 'GroupMembers',
    [Place.Stories]: isSelf ? 'Settings.MyStories' : 'PeerInfo.PaneStories',
    [Place.Shared]: 'SharedMedia',
  };

  // The translated name is passed only as the accessible label, since the button itself shows just
  // an icon.
  function renderTool(name: string, icon: IconName, onClick: () => void) {
    return <IconButton icon={icon} ariaLabel={translate(name)} onClick={onClick} />;
  }

  return (
    <RightHeader isWayBack={type !== undefined} onClose={onClose}>
      <Transition name="slideFade" activeKey={getPlace(type)} shouldCleanup>
        {(_isShown, _isFrom, place: Place) => (
          <div className="profile-title">
            <h3>{translate(titles[place])}</h3>
            {place === Place.Top && (
              <>
                {canAddContact &&
                  renderTool('AddContact', 'add-user', () => getActions().openAddContactDialog({ userId: chatId }))}
                {canManage && renderTool('Edit', 'edit', () => getActions().toggleManagement({ force: true }))}
                {canEditTopic &&
                  renderTool('EditTopic', 'edit', () => getActions().openEditTopicPanel({ chatId, topicId: threadId }))}
                {canViewStatistics && renderTool('Statistics', 'poll', () => getActions().toggleStatistics())}
              </>
            )}
          </div>
        )}
      </Transition>
    </RightHeader>
  );
};

/**
 * Tab types without a case of their own fall through to the shared place, and so would a newly
 * added type.
 */
function getPlace(type?: ProfileTabType) {
  if (!type) return Place.Top;
  if (type === 'members') return Place.Members;
  return type === 'stories' || type === 'storiesArchive' ? Place.Stories : Place.Shared;
}

export default memo(
  withGlobal<OwnProps>((global, { chatId, threadId }): StateProps => {
    // Both lookups use the same id, which can belong to a person or a chat. Either result may be
    // undefined, so the flags below check for that.
    const user = selectUser(global, chatId);
    const chat = selectChat(global, chatId);
    // The main thread of a forum stands for the forum itself, not for a topic. Managing and
    // statistics stay possible there.
    const isTopic = Boolean(chat?.isForum) && threadId !== CHAT_MAIN_THREAD_ID;
    // `isTopic` is only true if the chat exists, so the assertion holds. The topic can still be
    // undefined, and then it can't be edited. Since managing requires the opposite of `isTopic`,
    // the two edit tools never appear together.
    const topic = isTopic ? chat!.topics?.[threadId] : undefined;

    return {
      title: selectProfileTitle(global, chatId, threadId),
      isSelf: selectIsCurrentUser(global, chatId),
      canAddContact: Boolean(user && getCanAddContact(user) && !isDeletedUser(user)),
      canManage: !isTopic && selectCanManage(global, chatId),
      canEditTopic: Boolean(topic && getCanManageTopic(chat!, topic)),
      canViewStatistics: !isTopic && Boolean(selectChatFullInfo(global, chatId)?.canViewStatistics),
    };
  })(ProfileHeader),
);
