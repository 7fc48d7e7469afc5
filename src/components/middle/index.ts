// What other screens may use of an open chat.
export { default as HeaderActions } from './header/HeaderActions';
