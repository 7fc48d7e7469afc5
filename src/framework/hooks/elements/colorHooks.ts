import { getPropertyHexColor, hexToRgb } from '../../../shared/colors';
import { queueMeasureTask } from '../../domPhases';
import { type Ref, useDeferredEffect, useMutatePhaseEffect, useState } from '../../vexel/primitiveHooks';
import { useStableCallback } from '../state/useStableCallback';
import { useSharedResizeObserver } from './elementObservers';

// With a transition, every change of the colour fires `transitionend`, whatever caused it.
const DETECTING_TRANSITION = '50ms color linear';
const SVG_NAMESPACE = 'http://www.w3.org/2000/svg';

/** Returns the computed text colour of the element as #rrggbb, and follows its changes. */
export function useComputedColor(ref: Ref<HTMLElement | undefined>, isDisabled = false) {
  const [color, setColor] = useState<string>();

  const readColor = useStableCallback(() => {
    if (ref.current) setColor(getPropertyHexColor(getComputedStyle(ref.current), 'color'));
  });

  useSharedResizeObserver(ref, readColor, isDisabled);

  useMutatePhaseEffect(() => {
    if (isDisabled) {
      ref.current?.style.removeProperty('transition');
    } else {
      ref.current?.style.setProperty('transition', DETECTING_TRANSITION, 'important');
    }
  }, [isDisabled]);

  useDeferredEffect(() => {
    const element = ref.current;
    if (!element || isDisabled) return undefined;

    function handleTransitionEnd(event: TransitionEvent) {
      if (event.propertyName === 'color') queueMeasureTask(readColor);
    }

    readColor();
    element.addEventListener('transitionend', handleTransitionEnd);
    return () => element.removeEventListener('transitionend', handleTransitionEnd);
  }, [isDisabled]);

  return color;
}

const filters = new Map<string, { svg: SVGElement; userCount: number }>();

/**
 * Colours an image through an SVG filter that all elements of the same colour share.
 * Returns a style text, or only the value of `filter`.
 */
export function useSvgColorFilter(color?: string, asValue = false) {
  useMutatePhaseEffect(() => {
    if (!color) return undefined;

    const filter = filters.get(color) ?? { svg: createFilter(color), userCount: 0 };
    filters.set(color, filter);
    filter.userCount++;

    return () => {
      filter.userCount--;
      if (filter.userCount) return;
      filter.svg.remove();
      filters.delete(color);
    };
  }, [color]);

  if (!color) return undefined;
  const value = `url(#${getFilterId(color)})`;
  return asValue ? value : `filter: ${value};`;
}

function getFilterId(color: string) {
  return `color-filter-${color.replace('#', '')}`;
}

function createFilter(color: string) {
  const { r, g, b } = hexToRgb(color);
  const svg = document.createElementNS(SVG_NAMESPACE, 'svg');
  svg.setAttribute('width', '0px');
  svg.setAttribute('height', '0px');
  // In the normal flow the SVG would take a line of its own and make the page scrollable.
  svg.style.position = 'absolute';

  const filter = document.createElementNS(SVG_NAMESPACE, 'filter');
  filter.id = getFilterId(color);
  filter.setAttribute('color-interpolation-filters', 'sRGB');

  const matrix = document.createElementNS(SVG_NAMESPACE, 'feColorMatrix');
  matrix.setAttribute('type', 'matrix');
  matrix.setAttribute('values', `0 0 0 0 ${r / 255} 0 0 0 0 ${g / 255} 0 0 0 0 ${b / 255} 0 0 0 1 0`);

  filter.appendChild(matrix);
  svg.appendChild(filter);
  document.body.appendChild(svg);
  return svg;
}
