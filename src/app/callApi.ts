export { callApi, cancelApiProgress, isWaitingForData, readWorkerRunId } from './apiConnector';
