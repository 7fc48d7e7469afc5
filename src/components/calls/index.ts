// The way into calls from other screens. Their windows load with the first call.
export { default as GroupCallTopPane } from './GroupCallTopPane';
