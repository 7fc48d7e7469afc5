export { default as SendAsMenu } from './SendAsMenu';
