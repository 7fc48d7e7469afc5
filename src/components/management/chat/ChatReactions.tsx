/*
 * Lets the user choose whether all, some or no reactions are allowed in a chat. An unsaved change
 * is held in local state as a full replacement for the stored setting. The radio buttons and
 * checkboxes both go through one function, which discards the change if it equals the stored
 * setting, so the save button is shown only while there is something to save. The change is also
 * dropped after saving or when the stored setting changes.
 */
import Vexel, { memo, useDeferredEffect, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { isSameReaction } from '../../../global/helpers';
import { selectChatFullInfo, selectIsSavingManagement } from '../../../global/selectors';
import { valuesDeepEqual } from '../../../shared/equality';
import type { AppAvailableReaction, AppChatReactions, AppReaction } from '../../../shared/types';
import ReactionStaticEmoji from '../../common/reactions/ReactionStaticEmoji';
import Checkbox from '../../ui/choices/Checkbox';
import RadioGroup from '../../ui/choices/RadioGroup';
import SaveButton from '../../ui/SaveButton';
import type { ManagementScreenProps } from '../screens';
import './ChatReactions.scss';

type StateProps = {
  stored?: AppChatReactions;
  availableReactions?: AppAvailableReaction[];
  isSaving: boolean;
};

/**
 * The setting itself has no type for 'none'. It is undefined in that case, and `getChoice`
 * translates it for the radio buttons.
 */
type Choice = AppChatReactions['type'] | 'none';

const HINTS: Record<Choice, string> = {
  all: 'EnableAllReactionsInfo',
  some: 'EnableSomeReactionsInfo',
  none: 'DisableReactionsInfo',
};
const ICON_SIZE_PX = 24;

/** Selects the reactions that members can use. */
const ChatReactions = ({
  chatId,
  isActive,
  stored,
  availableReactions = [],
  isSaving,
}: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  // `reactions` is undefined if none are allowed, so it needs an object around it.
  const [edited, setEdited] = useState<{ reactions?: AppChatReactions }>();
  // The wrapper is tested, not its content: `{ reactions: undefined }` is an edit that turns
  // reactions off, while a missing wrapper means that the stored setting is shown.
  const reactions = edited ? edited.reactions : stored;
  const choice = getChoice(reactions);

  // A new stored setting takes precedence over an unsaved edit.
  useDeferredEffect(() => setEdited(undefined), [stored]);

  // Without an argument, this records that no reactions are allowed. Returning to the stored
  // setting removes the edit: if 'all' is stored, choosing 'none' and then 'all' leaves nothing to
  // save.
  const edit = (changed?: AppChatReactions) =>
    setEdited(valuesDeepEqual(changed, stored) ? undefined : { reactions: changed });

  const choose = useStableCallback((newChoice: Choice) => {
    // Going back to the stored kind restores the stored setting, including its list of reactions.
    // Otherwise, 'some' starts with an empty list.
    if (newChoice === getChoice(stored)) edit(stored);
    else if (newChoice === 'none') edit();
    else edit(newChoice === 'all' ? { type: 'all' } : { type: 'some', allowed: [] });
  });

  function toggle(reaction: AppReaction, isAllowed: boolean) {
    // The checkboxes are rendered only for 'some', so this mainly tells the compiler that
    // `allowed` exists.
    if (reactions?.type !== 'some') return;
    // The reaction is taken out in both cases, so that it can't be listed twice. With [A] allowed,
    // ticking B gives [A, B], and then unticking A gives [B].
    const others = reactions.allowed.filter((allowed) => !isSameReaction(allowed, reaction));
    edit({ type: 'some', allowed: isAllowed ? [...others, reaction] : others });
  }

  const save = useStableCallback(() => {
    getActions().setChatEnabledReactions({
      chatId,
      enabledReactions: reactions,
      // The stored value may not have changed, and then the effect above doesn't run.
      onSaved: () => setEdited(undefined),
    });
  });

  return (
    <div className="with-floating-button">
      <div className="custom-scroll" inert={isSaving}>
        <section>
          <h4>{translate('AvailableReactions')}</h4>
          <RadioGroup
            name="reactions"
            options={[
              { value: 'all', label: translate('AllReactions') },
              { value: 'some', label: translate('SomeReactions') },
              { value: 'none', label: translate('NoReactions') },
            ]}
            selected={choice}
            onChange={choose}
          />
          <p className="hint">{translate(HINTS[choice])}</p>
        </section>
        {reactions?.type === 'some' && (
          <section className="ChatReactions">
            <h4>{translate('AvailableReactions')}</h4>
            {availableReactions
              .filter(({ isInactive }) => !isInactive)
              .map(({ reaction, title }) => (
                <Checkbox
                  key={reaction.emoticon}
                  name={reaction.emoticon}
                  label={
                    <>
                      <ReactionStaticEmoji
                        reaction={reaction}
                        availableReactions={availableReactions}
                        size={ICON_SIZE_PX}
                      />
                      {title}
                    </>
                  }
                  checked={reactions.allowed.some((allowed) => isSameReaction(allowed, reaction))}
                  onCheck={(isAllowed) => toggle(reaction, isAllowed)}
                />
              ))}
          </section>
        )}
      </div>
      <SaveButton isShown={isActive && Boolean(edited)} isSaving={isSaving} onClick={save} />
    </div>
  );
};

/**
 * A missing setting counts as 'none', which is also the result while the chat's full info isn't
 * there.
 */
function getChoice(reactions: AppChatReactions | undefined): Choice {
  return reactions?.type ?? 'none';
}

export default memo(
  withGlobal<ManagementScreenProps>(
    (global, { chatId }): StateProps => ({
      stored: selectChatFullInfo(global, chatId)?.enabledReactions,
      availableReactions: global.availableReactions,
      isSaving: selectIsSavingManagement(global),
    }),
  )(ChatReactions),
);
