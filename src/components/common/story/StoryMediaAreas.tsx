/*
 * Lays the areas of a story over its picture and handles presses on them. Suggested reactions are
 * drawn by their own component even while the story is inactive; locations, venues and channel
 * posts become buttons only while it's active. An inactive layer is also hidden from assistive
 * technology.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { joinClassNames } from '../../../shared/classNames';
import type { AppFullStory, AppMediaArea } from '../../../shared/types';
import { getAreaStyle } from './getAreaStyle';
import StoryReactionArea from './StoryReactionArea';
import './StoryMediaAreas.scss';

type OwnProps = {
  story: AppFullStory;
  /** The story is playing. Otherwise, the areas are only visible and can't be pressed. */
  isActive: boolean;
};

/**
 * A venue has no entry here because it brings its own title as the label.
 */
const LABELS = { geoPoint: 'Message.Location', channelPost: 'lng_view_button_message' } as const;

/** The areas of a story that its author has placed on the picture, and that can be pressed. */
const StoryMediaAreas = ({ story, isActive }: OwnProps) => {
  const translate = useTranslateFunction();
  return (
    <div className={joinClassNames('StoryMediaAreas', isActive && 'active')} dir="ltr" aria-hidden={!isActive}>
      {story.mediaAreas?.map((area, index) =>
        area.type === 'suggestedReaction' ? (
          <StoryReactionArea key={index} story={story} area={area} index={index} isActive={isActive} />
        ) : (
          isActive && (
            <button
              key={index}
              type="button"
              className={joinClassNames('media-area', area.type !== 'channelPost' && 'shining')}
              style={getAreaStyle(area)}
              aria-label={area.type === 'venue' ? area.title : translate(LABELS[area.type])}
              onClick={() => openArea(area)}
            />
          )
        ),
      )}
    </div>
  );
};

/**
 * Reactions are excluded by type, so whatever isn't a channel post has a `geo` for the map. A
 * channel post also closes the viewer, which would otherwise stay open while the message is
 * focused.
 */
function openArea(area: Exclude<AppMediaArea, { type: 'suggestedReaction' }>) {
  if (area.type === 'channelPost') {
    getActions().focusMessage({ chatId: area.channelId, messageId: area.messageId });
    getActions().closeStoryViewer();
  } else {
    getActions().openMapModal({ geoPoint: area.geo });
  }
}

export default memo(StoryMediaAreas);
