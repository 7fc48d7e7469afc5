import '../../actions/stories/viewer';

export { default as StoryViewer } from './StoryViewer';
