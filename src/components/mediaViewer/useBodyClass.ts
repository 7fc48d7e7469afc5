import { queueMutateTask, useDeferredEffect } from '../../framework';

/** Tells the styles of the whole page. */
export function useBodyClass(name: string, isSet: boolean) {
  useDeferredEffect(() => {
    if (!isSet) return undefined;
    queueMutateTask(() => document.body.classList.add(name));
    return () => queueMutateTask(() => document.body.classList.remove(name));
  }, [isSet]);
}
