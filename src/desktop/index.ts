export { ChromiumPlatform } from './chromium/ChromiumPlatform';
export { startHost } from './host';
export { HOSTED_PAGE } from './pages';
