/*
 * Holds the unsaved choices for one story and moves between the form and the lists of people.
 * Choices are laid over the stored values: each edit goes through `change`, which builds complete
 * new rules, and the form shows them in place of the stored ones. Nothing about the story is sent
 * until `save`, which dispatches the actions and closes the dialog. Close friends are the
 * exception, as their picker saves them by itself and returns to the form.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useEffectWithPrevious,
  useHistoryLayer,
  useMemo,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectPeerStory, selectTabRecord } from '../../../global/selectors';
import { valuesDeepEqual } from '../../../shared/equality';
import type { AppFullStory, AppPrivacyRules } from '../../../shared/types';
import Modal from '../../ui/dialogs/Modal';
import IconButton from '../../ui/IconButton';
import Transition from '../../ui/transitions/Transition';
import AudienceForm from './AudienceForm';
import AudiencePicker, { type AudienceCandidates } from './AudiencePicker';
import CloseFriendsPicker from './CloseFriendsPicker';
import { chooseAudience, keepShownExceptions, PrivacyScreen, type StoryVisibility } from './storyAudience';
import './StorySettings.scss';

type StateProps = AudienceCandidates & { isOpen: boolean; story?: AppFullStory };

const TITLES = {
  [PrivacyScreen.privacy]: 'StoryPrivacyAlertEditTitle',
  [PrivacyScreen.allowList]: 'StoryPrivacyAlertSelectContactsTitle',
  [PrivacyScreen.closeFriends]: 'CloseFriends',
  [PrivacyScreen.denyList]: 'StoryPrivacyAlertExcludedContactsTitle',
};
/**
 * Shared constants keep the same reference on each render. A new empty array for a missing contact
 * list would make `closeFriendIds` be computed again each time.
 */
const NO_IDS: string[] = [];
const NO_USERS = {};
const EVERYBODY: AppPrivacyRules = {
  visibility: 'everybody',
  allowUserIds: NO_IDS,
  allowChatIds: NO_IDS,
  blockUserIds: NO_IDS,
  blockChatIds: NO_IDS,
};

/** Changes who can see the user's own story, and whether it stays on the profile. */
const StorySettings = ({ isOpen, story, ...candidates }: StateProps) => {
  const translate = useTranslateFunction();
  const [screen, setScreen] = useState(PrivacyScreen.privacy);
  /** The option whose list of excluded people is open. */
  const [excludingVisibility, setExcludingVisibility] = useState<StoryVisibility>('everybody');
  // Undefined means that the user hasn't changed anything yet, so the stored value applies. The
  // same holds for `willBeKept`.
  const [newPrivacy, setNewPrivacy] = useState<AppPrivacyRules>();
  const [willBeKept, setWillBeKept] = useState<boolean>();

  const storedPrivacy = story?.visibility ?? EVERYBODY;
  const privacy = newPrivacy ?? storedPrivacy;
  // This has to be `??`, because a choice of false must win over a stored true.
  const isKeptOnProfile = willBeKept ?? Boolean(story?.isPinned);

  // Unsaved choices are dropped when the dialog opens or closes, or when another story takes its
  // place. `excludingVisibility` needs no reset, since `openList` sets it before a list is shown.
  useDeferredEffect(() => {
    setScreen(PrivacyScreen.privacy);
    setNewPrivacy(undefined);
    setWillBeKept(undefined);
  }, [isOpen, story?.id]);
  // If the stored audience changes, for example on another device, the new choice is dropped.
  // The record of a story is also replaced after each reaction, so the values are compared.
  useEffectWithPrevious(
    ([previous]) => {
      // Only the audience is dropped here. An unsaved change of the profile switch stays.
      if (!valuesDeepEqual(previous, storedPrivacy)) setNewPrivacy(undefined);
    },
    [storedPrivacy],
  );

  const { contactListIds, currentUserId, usersById } = candidates;
  // Ids without a loaded user record are left out. The memo also keeps the reference stable, which
  // matters because `CloseFriendsPicker` compares its selection with this array by reference to
  // decide whether to show the save button.
  const closeFriendIds = useMemo(
    () => contactListIds.filter((id) => usersById[id]?.isCloseFriend),
    [contactListIds, usersById],
  );

  const close = useStableCallback(() => getActions().closeStoryPrivacyEditor());
  const showForm = useStableCallback(() => setScreen(PrivacyScreen.privacy));
  const isOnForm = screen === PrivacyScreen.privacy;
  // The header button and the modal's `onClose` both use this, so closing from a list leads back
  // to the form first. Only the form closes the dialog.
  const goBack = isOnForm ? close : showForm;
  useHistoryLayer({ isActive: isOpen && !isOnForm, onBack: showForm });

  // Changes are applied to the rules on display, so successive edits add up: after people were
  // excluded, a switch from 'everybody' to 'contacts' keeps them excluded.
  const change = useStableCallback((changes: Partial<AppPrivacyRules>) =>
    setNewPrivacy(chooseAudience(privacy, changes)),
  );

  const openList = useStableCallback((listScreen: PrivacyScreen, visibility: StoryVisibility) => {
    setExcludingVisibility(visibility);
    setScreen(listScreen);
  });

  // The own id stands for a selection without anybody else. With own id '1', ['1', '2'] becomes
  // ['2'], and an empty selection becomes ['1']. Editing this list also chooses the 'nobody'
  // option.
  const allow = useStableCallback((ids: string[]) => {
    const allowUserIds = ids.filter((id) => id !== currentUserId);
    change({ visibility: 'nobody', allowUserIds: allowUserIds.length ? allowUserIds : [currentUserId!] });
  });

  // Excluding somebody also chooses the option whose list is open, even if another one was checked
  // before.
  const exclude = useStableCallback((blockUserIds: string[]) =>
    change({ visibility: excludingVisibility, blockUserIds }),
  );

  const save = useStableCallback(() => {
    // The story is certain to exist here, because `save` is only passed to the form, and the form
    // is only rendered with a story.
    const { peerId, id: storyId, isPinned } = story!;
    // Without a new choice the stored rules are sent as they are. Only a new choice can carry
    // lists left over from other options.
    getActions().editStoryPrivacy({
      peerId,
      storyId,
      privacy: newPrivacy ? keepShownExceptions(newPrivacy) : storedPrivacy,
    });
    // `isPinned` may be undefined, which counts as not pinned. Without the conversion, undefined
    // and false would differ and cause a needless call.
    if (isKeptOnProfile !== Boolean(isPinned)) {
      getActions().toggleStoryPinned({ peerId, storyId, isPinned: isKeptOnProfile });
    }
    close();
  });

  function renderScreen(isActive: boolean) {
    // A list is active only while its screen is the active one and the dialog is open.
    const listProps = { ...candidates, isActive: isOpen && isActive };
    switch (screen) {
      case PrivacyScreen.privacy:
        return (
          story && (
            <AudienceForm
              story={story}
              privacy={privacy}
              closeFriendIds={closeFriendIds}
              usersById={usersById}
              isKeptOnProfile={isKeptOnProfile}
              onChoose={(visibility) => change({ visibility })}
              onEdit={openList}
              onKeepToggle={() => setWillBeKept(!isKeptOnProfile)}
              onSave={save}
            />
          )
        );
      case PrivacyScreen.allowList: {
        const { allowUserIds } = privacy;
        // While the user's own id is the only one selected, it is locked. Once somebody else is
        // added, `allow` removes it and the lock goes away.
        const isOnlyForSelf = !allowUserIds.length || allowUserIds[0] === currentUserId;
        return (
          <AudiencePicker
            {...listProps}
            id="allow-list"
            selectedIds={allowUserIds}
            lockedIds={isOnlyForSelf ? [currentUserId!] : undefined}
            onSelect={allow}
          />
        );
      }
      case PrivacyScreen.closeFriends:
        return <CloseFriendsPicker {...listProps} closeFriendIds={closeFriendIds} onClose={showForm} />;
      // `blockUserIds` belongs to the chosen option. If 'everybody' is chosen with ['2'] excluded,
      // the list opened for 'contacts' starts empty, and the first selection there replaces ['2'].
      case PrivacyScreen.denyList:
        return (
          <AudiencePicker
            {...listProps}
            id="deny-list"
            selectedIds={excludingVisibility === privacy.visibility ? privacy.blockUserIds : NO_IDS}
            onSelect={exclude}
          />
        );
    }
  }

  const title = translate(TITLES[screen]);
  return (
    <Modal
      className="StorySettings"
      isOpen={isOpen && Boolean(story)}
      noBackdrop
      ariaLabel={title}
      header={
        <div className="modal-header">
          <IconButton
            icon={isOnForm ? 'close' : 'arrow-left'}
            ariaLabel={translate(isOnForm ? 'Common.Close' : 'Common.Back')}
            onClick={goBack}
          />
          <div className="modal-title">{title}</div>
        </div>
      }
      onClose={goBack}
    >
      <Transition name="slideFade" activeKey={screen} shouldCleanup>
        {renderScreen}
      </Transition>
    </Modal>
  );
};

export default memo(
  withGlobal((global): StateProps => {
    const { peerId, storyId, isPrivacyModalOpen } = selectTabRecord(global).storyViewer;
    // The story is only looked up while the dialog is open, so changes to it don't reach the
    // component otherwise.
    const story = isPrivacyModalOpen && peerId && storyId ? selectPeerStory(global, peerId, storyId) : undefined;
    // A story record without `content` is passed as undefined, and the modal stays closed until it
    // has some. The users are replaced by a constant while closed, so that updates of users don't
    // change the props.
    return {
      isOpen: Boolean(isPrivacyModalOpen),
      story: story?.content && story,
      contactListIds: global.contactList?.userIds ?? NO_IDS,
      currentUserId: global.currentUserId,
      usersById: isPrivacyModalOpen ? global.users.byId : NO_USERS,
    };
  })(StorySettings),
);
