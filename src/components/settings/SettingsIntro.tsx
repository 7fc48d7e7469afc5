export { default } from '../common/screens/ScreenIntro';
