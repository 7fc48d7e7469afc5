/*
 * Draws the four audience options, the switch for the profile and the save button. It holds no
 * state: the checked option, the exceptions and the switch come in as props, and each click is
 * handed back through a callback. The parent changes its own state, and the new props then redraw
 * the form.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import type { AppFullStory, AppPrivacyRules, AppUser } from '../../../shared/types';
import Button from '../../ui/Button';
import Radio from '../../ui/choices/Radio';
import Switcher from '../../ui/choices/Switcher';
import Icon from '../../ui/Icon';
import ListItem from '../../ui/lists/ListItem';
import {
  describeExceptions,
  getAudienceColors,
  getStoryLifetime,
  type PrivacyScreen,
  STORY_PRIVACY_OPTIONS,
  type StoryVisibility,
} from './storyAudience';

type OwnProps = {
  story: AppFullStory;
  privacy: AppPrivacyRules;
  closeFriendIds: readonly string[];
  usersById: Record<string, AppUser>;
  /**
   * The value to display, which may be an unsaved choice and so differ from `story.isPinned`.
   */
  isKeptOnProfile: boolean;
  onChoose: (visibility: StoryVisibility) => void;
  /**
   * The visibility is passed along with the screen because 'everybody' and 'contacts' share the
   * `denyList` screen, so the screen alone doesn't tell whose list was opened.
   */
  onEdit: (screen: PrivacyScreen, visibility: StoryVisibility) => void;
  onKeepToggle: () => void;
  onSave: () => void;
};

/** Settings for who can see a story, and whether it stays on the profile after a day. */
const AudienceForm = ({
  story,
  privacy,
  closeFriendIds,
  isKeptOnProfile,
  usersById,
  onChoose,
  onEdit,
  onKeepToggle,
  onSave,
}: OwnProps) => {
  const translate = useTranslateFunction();

  // A row has two separate targets. The radio chooses the option at once, while the button beside
  // it only opens the list of people and leaves the chosen option as it is.
  function renderOption(option: (typeof STORY_PRIVACY_OPTIONS)[number]) {
    const { visibility, langKey, icon, colors, screen } = option;
    // The option is passed whole because the text depends on its visibility. With `blockUserIds`
    // of two people and 'everybody' chosen, that row counts two people, while the 'contacts' row
    // shows no exclusions.
    const detail = describeExceptions(translate, option, privacy, closeFriendIds, usersById);
    return (
      <div key={visibility} className="audience-option">
        <Radio
          name="story_privacy"
          value={visibility}
          checked={privacy.visibility === visibility}
          label={
            <>
              <span className="audience-icon" style={getAudienceColors(colors)}>
                <Icon name={icon} />
              </span>
              {translate(langKey)}
            </>
          }
          onChange={() => onChoose(visibility)}
        />
        <button
          type="button"
          className="audience-edit"
          aria-label={`${translate('Edit')}: ${detail}`}
          onClick={() => onEdit(screen, visibility)}
        >
          <span dir="auto">{detail}</span>
          <Icon name="next" />
        </button>
      </div>
    );
  }

  // The click on the profile row is handled by the `ListItem`. Its `Switcher` is inactive and only
  // displays the state.
  return (
    <div className="AudienceForm custom-scroll">
      <h4 id="story-audience-title">{translate('StoryPrivacyAlertSubtitleProfile')}</h4>
      <div role="radiogroup" aria-labelledby="story-audience-title">
        {STORY_PRIVACY_OPTIONS.map(renderOption)}
      </div>
      <ListItem className="keep-on-profile" ripple isChecked={isKeptOnProfile} onClick={onKeepToggle}>
        <span className="keep-title">{translate('StoryKeep')}</span>
        <Switcher label={translate('StoryKeep')} checked={isKeptOnProfile} inactive />
      </ListItem>
      <p className="note">{translate('StoryKeepInfo', getStoryLifetime(story), 'i')}</p>
      <Button onClick={onSave}>{translate('StoryPrivacyButtonSave')}</Button>
    </div>
  );
};

export default memo(AudienceForm);
