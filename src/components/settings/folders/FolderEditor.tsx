/*
 * Edits a new or an existing folder: its title, its chats and its invite links. The draft lives in
 * `foldersState` of the tab record, so each input dispatches an action and the new value comes
 * back as a prop. Saving goes through `saveEditedFolder`, whose callback sets a flag that closes
 * the screen after a short delay. The same component serves several screens, and `screen` decides
 * which sections appear.
 */
import Vexel, {
  type ElementEvent,
  memo,
  useBooleanState,
  useDeferredEffect,
  useDelayedCall,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectChatFolder, selectTabRecord } from '../../../global/selectors';
import type { FoldersState } from '../../../global/types';
import { SettingsScreens } from '../../../shared/enums';
import { renderText } from '../../common/helpers/renderText';
import ScreenIntro from '../../common/screens/ScreenIntro';
import type { ScreenProps } from '../../common/screens/screenTable';
import InputText from '../../ui/fields/InputText';
import SaveButton from '../../ui/SaveButton';
import FolderChats from './FolderChats';
import FolderLinks from './FolderLinks';

type OwnProps = ScreenProps<SettingsScreens>;
type StateProps = { state?: FoldersState; isChatList?: boolean; isDeleted?: boolean };

const LEAVE_DELAY_MS = 500;
/**
 * This text is compared with `state.error` and is also the translation key, so it has to match the
 * error in the state exactly. A match puts the error below the title field, and any other error
 * goes to the included chats.
 */
const TITLE_MISSING = 'Please provide a title for this folder.';

const FolderEditor = ({
  screen,
  isActive,
  onScreenSelect,
  onBack,
  state,
  isChatList,
  isDeleted,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  // Leaves the editor when its folder disappears while it is open. An inactive screen doesn't call
  // `onBack`, as that would move the user away from whatever is open instead.
  useDeferredEffect(() => {
    if (isActive && isDeleted) onBack();
  }, [isActive, isDeleted]);

  const setTitle = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) =>
    getActions().foldersDispatch({ type: 'setTitle', payload: currentTarget.value.trim() }),
  );

  const [isSaved, noteSaved, forgetSaved] = useBooleanState();
  const save = useStableCallback(() => getActions().saveEditedFolder({ onSaved: noteSaved }));
  // If the user leaves within the delay, the flag is dropped here, and the pending call with it,
  // because its delay becomes `undefined`.
  useDeferredEffect(forgetSaved, [isActive]);
  // The screen closes a moment after saving. Otherwise the user might press "Back" at the same time, and go back twice.
  useDelayedCall(
    () => {
      forgetSaved();
      // New changes made during the delay keep the editor open, so they aren't left behind
      // unsaved.
      if (isActive && !state?.isTouched) onBack();
    },
    isSaved ? LEAVE_DELAY_MS : undefined,
  );

  // This return has to stay below the hooks, which must run in the same order on each render.
  if (!state) return undefined;
  const { mode, folder, isTouched, isLoading, error } = state;
  const isOnlyInvites = screen === SettingsScreens.FoldersEditFolderInvites;
  const isFromChatList = screen === SettingsScreens.FoldersEditFolderFromChatList;

  // The key on the first section is `editId`, so the intro and the title field are mounted anew
  // when another editing session starts. The excluded chats are left out for a folder with
  // `isChatList`.
  return (
    <div className="with-floating-button">
      <div className="custom-scroll">
        <section key={state.editId}>
          <ScreenIntro animation="FoldersNew">
            {isOnlyInvites && <h3>{renderText(folder.title)}</h3>}
            {mode === 'create' && <p>{translate('FilterIncludeInfo')}</p>}
          </ScreenIntro>
          {!isOnlyInvites && (
            <InputText
              label={translate('FilterNameHint')}
              value={folder.title}
              error={error === TITLE_MISSING ? translate(error) : undefined}
              onChange={setTitle}
            />
          )}
        </section>
        {!isOnlyInvites && (
          <FolderChats
            key="included"
            mode="included"
            state={state}
            isFromChatList={isFromChatList}
            error={error && error !== TITLE_MISSING ? translate(error) : undefined}
            onScreenSelect={onScreenSelect}
          />
        )}
        {!isOnlyInvites && !isChatList && (
          <FolderChats
            key="excluded"
            mode="excluded"
            state={state}
            isFromChatList={isFromChatList}
            onScreenSelect={onScreenSelect}
          />
        )}
        <FolderLinks state={state} isActive={isActive} onScreenSelect={onScreenSelect} />
      </div>
      <SaveButton
        isShown={Boolean(isTouched)}
        isSaving={isLoading}
        ariaLabel={translate(mode === 'edit' ? 'Save changes' : 'Create folder')}
        onClick={save}
      />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const state = selectTabRecord(global).foldersState;
    const folder = state?.folderId === undefined ? undefined : selectChatFolder(global, state.folderId);
    // A folder that was never saved has no `folderId` and so can't count as deleted. With
    // `folderId` 3, `isDeleted` becomes true once folder 3 is gone from the global state.
    return { state, isChatList: folder?.isChatList, isDeleted: state?.folderId !== undefined && !folder };
  })(FolderEditor),
);
