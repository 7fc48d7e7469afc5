export { default as PollModal } from './PollModal';
