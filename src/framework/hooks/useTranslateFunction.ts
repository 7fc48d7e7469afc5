/*
 * Returns the current translate function and renders the component again when the language
 * changes.
 */
import { services } from '../services';
import { useMountEffect } from './effects';
import { useRerender } from './useRerender';

export function useTranslateFunction() {
  const rerender = useRerender();
  useMountEffect(() => services.addLangChangeListener(rerender));
  return services.getTranslateFunction();
}
