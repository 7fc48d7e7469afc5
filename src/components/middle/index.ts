// The parts of an open chat that other screens may use.
export { default as HeaderActions } from './header/HeaderActions';
