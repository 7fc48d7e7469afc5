export { default as MediaViewer } from './MediaViewer';
