import { services } from '../../services';
import { useMutatePhaseEffect } from '../../vexel/primitiveHooks';
import { useRerender } from '../state/useRerender';

export function useTranslateFunction() {
  const rerender = useRerender();
  // The listener is added in the frame that draws the component. Later, it would miss a language that loads in between.
  useMutatePhaseEffect(() => services.addLangChangeListener(rerender), []);
  return services.getTranslateFunction();
}

/** For code outside of components, which can't use the hook. */
export const getTranslateFunction = () => services.getTranslateFunction();
