import { services } from '../../services';
import { useMountEffect } from '../state/effects';
import { useRerender } from '../state/useRerender';

export function useTranslateFunction() {
  const rerender = useRerender();
  useMountEffect(() => services.addLangChangeListener(rerender));
  return services.getTranslateFunction();
}
