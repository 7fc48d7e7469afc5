export { callApi, cancelApiProgress } from './apiConnector';
