export { default as Suggestions } from './Suggestions';
