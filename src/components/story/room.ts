import '../../actions/stories/audience';
import '../../actions/stories/reactions';
import '../../actions/stories/stealthMode';
import '../../actions/stories/viewer';
import '../../actions/stories/viewers';

export { default as StoryViewer } from './StoryViewer';
