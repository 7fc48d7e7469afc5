export { callApi, cancelApiProgress, readWorkerRunId } from './apiConnector';
