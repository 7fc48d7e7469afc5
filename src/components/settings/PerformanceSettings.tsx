/*
 * Lets the user choose a level of animation on a slider, or switch single effects in groups that
 * can be opened. The flags in the global settings are the only source for both: the slider's
 * position is worked out by comparing them with the presets, so a change to one checkbox can move
 * the slider and a move of the slider changes the checkboxes. Only which groups are open is kept
 * as local state.
 */
import Vexel, { HAS_BACKDROP_FILTER, memo, useState, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { PERFORMANCE_PRESET_MAX, PERFORMANCE_PRESET_MEDIUM, PERFORMANCE_PRESET_MIN } from '../../global/initialState';
import type { PerformanceSettings as Flags } from '../../global/types';
import { valuesDeepEqual } from '../../shared/equality';
import Checkbox from '../ui/choices/Checkbox';
import RangeSlider from '../ui/choices/RangeSlider';
import IconButton from '../ui/IconButton';
import './PerformanceSettings.scss';

type StateProps = { flags: Flags };

/**
 * The order matters: an index in this array is the slider's position, the stored `animationLevel`
 * and the index of the label in `PRESET_LANG_KEYS`.
 */
const PRESETS = [PERFORMANCE_PRESET_MIN, PERFORMANCE_PRESET_MEDIUM, PERFORMANCE_PRESET_MAX];
const PRESET_LANG_KEYS = ['Power Saving', 'Nice and Fast', 'Lots of Stuff'];
/**
 * Flags that match no preset are shown at this position, under the label 'Custom'.
 */
const MEDIUM_LEVEL = 1;

/**
 * The keys of `labelLangKeys` are the flags of a group, in the order in which they are drawn.
 * `titleLangKey` also identifies the group in the list of open ones, so it must be unique.
 */
const GROUPS: { titleLangKey: string; labelLangKeys: Partial<Record<keyof Flags, string>> }[] = [
  {
    titleLangKey: 'LiteMode.Key.animations.Title',
    labelLangKeys: {
      pageTransitions: 'Page Transitions',
      messageSendingAnimations: 'Message Sending Animation',
      mediaViewerAnimations: 'Media Viewer Animations',
      messageComposerAnimations: 'Message Composer Animations',
      contextMenuAnimations: 'Context Menu Animation',
      contextMenuBlur: 'Context Menu Blur',
      rightColumnAnimations: 'Right Column Animation',
    },
  },
  {
    titleLangKey: 'StickersName',
    labelLangKeys: {
      animatedEmoji: 'Allow Animated Emoji',
      loopAnimatedStickers: 'Loop Animated Stickers',
      reactionEffects: 'Reaction Effects',
      stickerEffects: 'Full-Screen Sticker and Emoji Effects',
    },
  },
  {
    titleLangKey: 'AutoplayMedia',
    labelLangKeys: { autoplayGifs: 'AutoplayGIF', autoplayVideos: 'AutoplayVideo' },
  },
];

/** Settings for animations and other effects that cost performance. */
const PerformanceSettings = ({ flags }: StateProps) => {
  const { setSettingOption, updatePerformanceSettings } = getActions();
  const translate = useTranslateFunction();
  const [openGroups, setOpenGroups] = useState<readonly string[]>([]);

  // The level is found from the flags, not read from `animationLevel`. If one flag is changed at
  // level 2 and the result equals no preset, this gives -1; once the flag is changed back, it
  // gives 2 again.
  const level = PRESETS.findIndex((preset) => valuesDeepEqual(preset, flags));
  const isCustom = level === -1;

  // A preset replaces single choices made before, since its flags are written along with the
  // level.
  function setLevel(animationLevel: number) {
    setSettingOption({ animationLevel });
    updatePerformanceSettings(PRESETS[animationLevel]);
  }

  // The checkbox of a group is ticked only if all its flags are on. In a group with some on and
  // some off it is therefore empty, and a press turns all of them on.
  function renderGroup({ titleLangKey, labelLangKeys }: (typeof GROUPS)[number]) {
    const names = Object.keys(labelLangKeys) as (keyof Flags)[];
    const isOpen = openGroups.includes(titleLangKey);
    const title = translate(titleLangKey);

    // A new array is made in both cases, because the state must not be changed in place.
    function toggle() {
      setOpenGroups(isOpen ? openGroups.filter((open) => open !== titleLangKey) : [...openGroups, titleLangKey]);
    }

    return (
      <div key={titleLangKey} className="flag-group">
        <div className="flag-group-title">
          <Checkbox
            label={title}
            checked={names.every((name) => flags[name])}
            onCheck={(isOn) => updatePerformanceSettings(Object.fromEntries(names.map((name) => [name, isOn])))}
            onClickLabel={(event) => {
              // A click on a label would otherwise switch its checkbox, and with it the whole
              // group. Here it opens or closes the group instead.
              event.preventDefault();
              toggle();
            }}
          />
          <IconButton icon={isOpen ? 'up' : 'down'} ariaLabel={title} isExpanded={isOpen} onClick={toggle} />
        </div>
        {isOpen && (
          <div className="flags">
            {names.map((name) => (
              <Checkbox
                key={name}
                label={translate(labelLangKeys[name]!)}
                checked={flags[name]}
                disabled={name === 'contextMenuBlur' && !HAS_BACKDROP_FILTER}
                onCheck={(isOn) => updatePerformanceSettings({ [name]: isOn })}
              />
            ))}
          </div>
        )}
      </div>
    );
  }

  // `with` returns a copy, so the shared labels stay intact. For custom flags the slider gets
  // 'Power Saving', 'Custom' and 'Lots of Stuff' and stands in the middle; a move to either side
  // applies that preset.
  return (
    <div className="PerformanceSettings custom-scroll">
      <section>
        <h4>{translate('Animation Level')}</h4>
        <p className="hint">
          <bdi>{translate('Choose the desired animations amount.')}</bdi>
        </p>
        <RangeSlider
          options={(isCustom ? PRESET_LANG_KEYS.with(MEDIUM_LEVEL, 'Custom') : PRESET_LANG_KEYS).map((key) =>
            translate(key),
          )}
          ariaLabel={translate('Animation Level')}
          value={isCustom ? MEDIUM_LEVEL : level}
          onChange={setLevel}
        />
      </section>
      <section>
        <h4>{translate('Resource-Intensive Processes')}</h4>
        {GROUPS.map(renderGroup)}
      </section>
    </div>
  );
};

export default memo(withGlobal(({ settings }): StateProps => ({ flags: settings.performance }))(PerformanceSettings));
