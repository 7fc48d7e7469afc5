/*
 * Renders the fields shared by creating and editing a topic: an icon preview, a title input, an
 * icon picker and a save button. The form holds no values itself. Each change goes to the parent
 * through a callback and comes back as a prop, and the parent also decides whether saving is
 * possible.
 */
import Vexel, { type ElementEvent, REM, useStableCallback, useTranslateFunction } from '../../../framework';
import { GENERAL_TOPIC_ID } from '../../../shared/constants';
import TopicIconPicker from '../../common/symbols/TopicIconPicker';
import { isTopicEmoji } from '../../common/topics/isTopicEmoji';
import TopicIcon from '../../common/topics/TopicIcon';
import InputText from '../../ui/fields/InputText';
import SaveButton from '../../ui/SaveButton';
import Transition from '../../ui/transitions/Transition';
import './TopicForm.scss';

type OwnProps = {
  heading: string;
  /** 0 for a topic that doesn't exist yet. */
  topicId: number;
  /**
   * The text as typed, with outer spaces; the parents trim it when they save.
   */
  title: string;
  iconColor: number;
  iconEmojiId?: string;
  isLoading?: boolean;
  canSave: boolean;
  onTitleChange: (title: string) => void;
  /** Called for a click on the icon above the title. */
  onIconClick?: () => void;
  /**
   * Undefined stands for no emoji, and the parent decides how to store that.
   */
  onIconSelect: (iconEmojiId: string | undefined) => void;
  onSave: () => void;
};

const ICON_SIZE = 5 * REM;
/** The longest title that servers accept. */
const MAX_TITLE_LENGTH = 128;

/** A form for the name and icon of a topic. */
const TopicForm = ({
  heading,
  topicId,
  title,
  iconColor,
  iconEmojiId,
  isLoading = false,
  canSave,
  onTitleChange,
  onIconClick,
  onIconSelect,
  onSave,
}: OwnProps) => {
  const translate = useTranslateFunction();
  // The General topic gets no icon picker, so only its title can be changed here.
  const isGeneral = topicId === GENERAL_TOPIC_ID;

  const handleChange = useStableCallback((event: ElementEvent<HTMLInputElement>) => {
    onTitleChange(event.currentTarget.value);
  });
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    // Enter obeys the same condition as the save button. The loading check keeps a second press
    // from saving again while a request is running.
    if (event.key === 'Enter' && canSave && !isLoading) onSave();
  });

  // The preview is keyed by the emoji id, or 0 without one, so a new emoji animates while a new
  // color just redraws the icon. With an emoji chosen, the icon takes no clicks, since they serve
  // to change the color.
  return (
    <div className="TopicForm">
      <div className="topic-fields">
        <h4 dir="auto">{heading}</h4>
        <Transition name="zoomFade" activeKey={Number(iconEmojiId ?? 0)} shouldCleanup className="topic-preview">
          <TopicIcon
            topic={{ id: topicId, title, iconColor, iconEmojiId }}
            size={ICON_SIZE}
            noLoopLimit
            alt={onIconClick && translate('Change color')}
            onClick={isTopicEmoji(iconEmojiId) ? undefined : onIconClick}
          />
        </Transition>
        <InputText
          value={title}
          label={translate('lng_forum_topic_title')}
          disabled={isLoading}
          maxLength={MAX_TITLE_LENGTH}
          onChange={handleChange}
          onKeyDown={handleKeyDown}
        />
      </div>
      {!isGeneral && <TopicIconPicker selectedId={iconEmojiId} onSelect={onIconSelect} />}
      <SaveButton isShown={canSave} isSaving={isLoading} onClick={onSave} />
    </div>
  );
};

export default TopicForm;
