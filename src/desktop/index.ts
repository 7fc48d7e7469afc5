export { ChromiumPlatform, StartError } from './chromium/ChromiumPlatform';
export { startHost } from './host';
export { HOSTED_PAGE } from './pages';
