export { ExposedPromise as ResolvablePromise } from '../../shared/schedulers';
