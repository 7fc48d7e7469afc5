/*
 * Shows usernames as rows that can be dragged, clicked and copied. A click on an editable name
 * goes to the parent, and a click on another one opens a prompt that shows or hides it. The
 * component keeps no copy of the list: changes leave as actions, for the chat or for the current
 * user, and the result comes back through `usernames`.
 */
import Vexel, { memo, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import type { AppUsername } from '../../../shared/types';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import DragSortList from '../../ui/lists/DragSortList';
import ListItem from '../../ui/lists/ListItem';
import { copyText } from '../helpers/copyText';

type OwnProps = {
  /** If it's missing, the usernames belong to the current user. */
  chatId?: string;
  usernames: readonly AppUsername[];
  /** Called for the one username that can be edited. */
  onEditUsername: (username: string) => void;
};

const ROW_HEIGHT_PX = 60;

/** Lists the usernames of a person or chat. They can be shown, hidden and sorted. */
const UsernamesList = ({ chatId, usernames, onEditUsername }: OwnProps) => {
  const translate = useTranslateFunction();
  // Kept apart from `isAsking` and not reset, so the texts of the prompt don't change at the
  // moment it closes.
  const [asked, setAsked] = useState<AppUsername>();
  const [isAsking, setIsAsking] = useState(false);

  const handleClick = useStableCallback((_event: Event, clicked: AppUsername) => {
    if (clicked.isEditable) {
      onEditUsername(clicked.username);
      return;
    }
    setAsked(clicked);
    setIsAsking(true);
  });

  const stopAsking = useStableCallback(() => setIsAsking(false));
  // The prompt opens only after a click has set `asked`, so the assertions hold. An active name is
  // sent with `isActive: false` and the other way round.
  const toggle = useStableCallback(() => {
    stopAsking();
    const change = { username: asked!.username, isActive: !asked!.isActive };
    if (chatId) getActions().toggleChatUsername({ chatId, ...change });
    else getActions().toggleUsername(change);
  });

  // The rows are identified by the names themselves, so the new order can be passed on as it
  // arrives.
  const sort = useStableCallback((names: string[]) => {
    if (chatId) getActions().sortChatUsernames({ chatId, usernames: names });
    else getActions().sortUsernames({ usernames: names });
  });

  function renderUsername(username: string, index: number) {
    // The row is looked up by its index, so `ids` below must have the same order as `usernames`.
    const { isActive, isEditable } = usernames[index];
    // Being editable comes first: an active name that can be edited has the text for editing.
    const state = isEditable ? 'lng_usernames_edit' : isActive ? 'lng_usernames_active' : 'lng_usernames_non_active';

    return (
      <ListItem
        className="drag-item"
        multiline
        icon={isActive ? 'link' : 'link-broken'}
        clickArg={usernames[index]}
        onClick={handleClick}
        contextActions={[
          {
            title: translate('Copy'),
            icon: 'copy',
            handler: () => copyText(`@${username}`, translate('UsernameCopied')),
          },
        ]}
      >
        <span className="title">
          <bdi>@{username}</bdi>
        </span>
        <span className="subtitle">{translate(state)}</span>
      </ListItem>
    );
  }

  // Undefined before the first click. The prompt then has the texts for showing a name, but it's
  // closed.
  const willHide = asked?.isActive;
  // `isFixed` keeps hidden names out of the sorting, so only the active ones can be dragged.
  return (
    <>
      <h4>{translate('lng_usernames_subtitle')}</h4>
      <DragSortList
        ids={usernames.map(({ username }) => username)}
        rowHeight={ROW_HEIGHT_PX}
        isFixed={(_username, index) => !usernames[index].isActive}
        renderRow={renderUsername}
        onSort={sort}
      />
      <p className="hint">{translate('lng_usernames_description')}</p>
      <ConfirmPrompt
        isOpen={isAsking}
        title={translate(willHide ? 'Username.DeactivateAlertTitle' : 'Username.ActivateAlertTitle')}
        text={translate(willHide ? 'Username.DeactivateAlertText' : 'Username.ActivateAlertText')}
        confirmLabel={translate(willHide ? 'Username.DeactivateAlertHide' : 'Username.ActivateAlertShow')}
        confirmIsDestructive={!willHide}
        confirmHandler={toggle}
        onClose={stopAsking}
      />
    </>
  );
};

export default memo(UsernamesList);
