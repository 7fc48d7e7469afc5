import { services } from '../../services';
import { useMutatePhaseEffect } from '../../vexel/primitiveHooks';
import { useRerender } from '../state/useRerender';

export function useTranslateFunction() {
  const rerender = useRerender();
  // At once: a language that comes before the next frame would never reach what has just been drawn.
  useMutatePhaseEffect(() => services.addLangChangeListener(rerender), []);
  return services.getTranslateFunction();
}
