import { queueMutateTask, useDeferredEffect } from '../../framework';

/** Sets a class on `<body>`, on which the styles of the whole page can depend. */
export function useBodyClass(name: string, isSet: boolean) {
  useDeferredEffect(() => {
    if (!isSet) return undefined;
    queueMutateTask(() => document.body.classList.add(name));
    return () => queueMutateTask(() => document.body.classList.remove(name));
  }, [isSet]);
}
