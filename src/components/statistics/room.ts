import '../../actions/statistics/room';

export { default as BoostStatistics } from './boosts/BoostStatistics';
export { MessageStatistics, StoryStatistics } from './PostStatistics';
export { default as Statistics } from './Statistics';
