export { default as LeftSearch } from './LeftSearch';
