import Vexel, { memo, useDeferredEffect, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { isSameReaction } from '../../../global/helpers';
import { selectChatFullInfo, selectTabRecord } from '../../../global/selectors';
import { ManagementProgress } from '../../../shared/enums';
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
  progress?: ManagementProgress;
};

type Choice = AppChatReactions['type'] | 'none';

const HINTS: Record<Choice, string> = {
  all: 'EnableAllReactionsInfo',
  some: 'EnableSomeReactionsInfo',
  none: 'DisableReactionsInfo',
};
const ICON_SIZE_PX = 24;

/** With what members may react to messages. */
const ChatReactions = ({
  chatId,
  isActive,
  stored,
  availableReactions = [],
  progress,
}: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  // "None" is a choice as well.
  const [edited, setEdited] = useState<{ reactions?: AppChatReactions }>();
  const reactions = edited ? edited.reactions : stored;
  const choice: Choice = reactions?.type ?? 'none';

  useDeferredEffect(() => setEdited(undefined), [stored]);
  // What was saved may be what was stored.
  useDeferredEffect(() => {
    if (progress === ManagementProgress.Complete) setEdited(undefined);
  }, [progress]);

  const choose = useStableCallback((newChoice: Choice) => {
    if (newChoice === 'none') setEdited({});
    else if (newChoice === stored?.type) setEdited({ reactions: stored });
    else setEdited({ reactions: newChoice === 'all' ? { type: 'all' } : { type: 'some', allowed: [] } });
  });

  function toggle(reaction: AppReaction, isAllowed: boolean) {
    if (reactions?.type !== 'some') return;
    const others = reactions.allowed.filter((allowed) => !isSameReaction(allowed, reaction));
    setEdited({ reactions: { type: 'some', allowed: isAllowed ? [...others, reaction] : others } });
  }

  return (
    <div className="with-floating-button">
      <div className="custom-scroll">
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
      <SaveButton
        isShown={isActive && Boolean(edited)}
        isSaving={progress === ManagementProgress.InProgress}
        onClick={() => getActions().setChatEnabledReactions({ chatId, enabledReactions: reactions })}
      />
    </div>
  );
};

export default memo(
  withGlobal<ManagementScreenProps>(
    (global, { chatId }): StateProps => ({
      stored: selectChatFullInfo(global, chatId)?.enabledReactions,
      availableReactions: global.availableReactions,
      progress: selectTabRecord(global).management.progress,
    }),
  )(ChatReactions),
);
