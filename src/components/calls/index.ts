// Exports the components of calls that other screens use. The windows of calls are loaded with the first call.
export { default as GroupCallTopPane } from './GroupCallTopPane';
