/*
 * Measures the trigger, the root and the menu after a render, and turns them into styles with the
 * pure function `placeMenu`. That function first picks a side for each axis in viewport
 * coordinates, then converts the result to the coordinates of the positioning element and clamps
 * it. A resize of the menu repeats the whole path.
 */
import { useDeferredEffect, useState } from '../../vexel/primitiveHooks';
import { observeResize } from '../elements/elementObservers';

type Point = { x: number; y: number };
type ElementGetter = () => HTMLElement | null | undefined;

export type MenuLayout = {
  extraPaddingX?: number;
  extraTopPadding?: number;
  marginSides?: number;
  extraMarginTop?: number;
  menuElMinWidth?: number;
  deltaX?: number;
  shouldAvoidNegativePosition?: boolean;
  withPortal?: boolean;
  isDense?: boolean;
};

/**
 * With `positionX` `right` or `positionY` `bottom`, the `left` and `top` in `style` name the
 * menu's right or bottom edge. Whoever applies them has to shift the menu by its own size.
 */
export type MenuPlacement = {
  positionX?: 'left' | 'right';
  positionY?: 'top' | 'bottom';
  transformOriginX?: number;
  transformOriginY?: number;
  style?: string;
  menuStyle: string;
  withScroll?: boolean;
};

const EDGE_MARGIN_PX = 16;
const POINTER_GAP_PX = 3;
const BOTTOM_MARGIN_PX = 12;

/** Keeps a menu that opens at a point of its trigger inside the root element, such as the scroll container of a row. */
export function useMenuPlacement(
  anchor: Point | undefined,
  getTriggerElement: ElementGetter,
  getRootElement: ElementGetter,
  getMenuElement: ElementGetter,
  getLayout?: () => MenuLayout,
): MenuPlacement {
  // The menu must be rendered before it can be measured, so it stays invisible until the first
  // placement.
  const [placement, setPlacement] = useState<MenuPlacement>({ menuStyle: 'opacity: 0;' });

  useDeferredEffect(() => {
    // Without an anchor the last placement stays, so a menu that is closing doesn't jump.
    if (!anchor) return undefined;
    const menu = getMenuElement();

    function place() {
      const trigger = getTriggerElement();
      const root = getRootElement();
      if (!trigger || !root) return;
      const [bounds, origin] = [root.getBoundingClientRect(), trigger.getBoundingClientRect()];
      setPlacement(placeMenu(anchor!, bounds, origin, measureMenu(menu), getLayout?.()));
    }

    place();
    // The menu may grow when the server's answer brings more items.
    return menu ? observeResize(menu, place) : undefined;
  }, [anchor, getTriggerElement, getRootElement, getMenuElement, getLayout]);

  return placement;
}

type MenuSize = { width: number; height: number; marginTop: number };
type Box = Pick<DOMRect, 'left' | 'top' | 'right' | 'bottom' | 'width' | 'height'>;

function measureMenu(menu?: HTMLElement | null): MenuSize {
  if (!menu) return { width: 0, height: 0, marginTop: 0 };
  // A margin that isn't a number parses to NaN and counts as 0.
  const marginTop = Number.parseInt(getComputedStyle(menu).marginTop, 10) || 0;
  // The offset sizes ignore CSS transforms, so a menu that is still scaling up is measured at its
  // full size.
  return { width: menu.offsetWidth, height: menu.offsetHeight, marginTop };
}

export function placeMenu(
  anchor: Point,
  bounds: Box,
  /** The element that the menu is positioned in, unless `withPortal` places it in the page. */
  origin: Pick<Box, 'left' | 'top'>,
  menu: MenuSize,
  layout: MenuLayout = {},
): MenuPlacement {
  const { extraMarginTop = 0, menuElMinWidth = 0, withPortal, isDense, shouldAvoidNegativePosition } = layout;
  const width = Math.max(menu.width, menuElMinWidth);
  const height = menu.height + menu.marginTop + extraMarginTop;

  const { x, positionX } = chooseSideX(anchor.x, bounds, width, layout);
  const { y, positionY } = chooseSideY(anchor.y, bounds, height, layout);

  const { left: originLeft, top: originTop } = withPortal ? { left: 0, top: 0 } : origin;
  const firstLeft = bounds.left + EDGE_MARGIN_PX - originLeft;
  // The lower limit of 0 applies when the menu is wider than the space that is left.
  const lastLeft = Math.max(bounds.right - width - EDGE_MARGIN_PX - originLeft, 0);
  let left = x - originLeft;
  let top = y - originTop;
  if (positionX === 'left') {
    left = Math.min(left, lastLeft);
    // This clamp comes second and wins: a menu that is too wide sticks out on the right and keeps
    // its left edge visible.
    if (withPortal || shouldAvoidNegativePosition) left = Math.max(left, firstLeft);
  } else if (withPortal) {
    // `left` is the right edge here, so the menu's width is added to the smallest value allowed.
    left = Math.max(left, firstLeft + width);
  }
  if (isDense) top = Math.min(top, bounds.height - height - EDGE_MARGIN_PX);
  if (shouldAvoidNegativePosition) {
    const minLeft = (menuElMinWidth - menu.width) / 2;
    if (left < minLeft) left = minLeft + EDGE_MARGIN_PX;
  }

  // The opening menu grows from the anchor. On the sides `right` and `bottom`, `left` and `top` are the place of the
  // menu's right and bottom edge, so its size is added.
  const anchorLeft = anchor.x - left - originLeft;
  const anchorTop = anchor.y - top - originTop;
  // `withScroll` below compares with `<=`, because a menu already cut to this height measures
  // exactly as much and must go on scrolling.
  const maxHeight = bounds.height - BOTTOM_MARGIN_PX - menu.marginTop;

  // With the pointer at 700 and the right edge of a 200 px menu at 697, the origin is 200 + 3 =
  // 203, just outside the menu.
  return {
    positionX,
    positionY,
    transformOriginX: positionX === 'right' ? menu.width + anchorLeft : anchorLeft,
    transformOriginY: positionY === 'bottom' ? menu.height + anchorTop : anchorTop - menu.marginTop,
    style: `left: ${left}px; top: ${top}px`,
    menuStyle: `max-height: ${maxHeight}px;`,
    withScroll: maxHeight <= height,
  };
}

function chooseSideX(anchorX: number, bounds: Box, width: number, layout: MenuLayout) {
  const { extraPaddingX = 0, marginSides = 0, deltaX = 0, isDense } = layout;
  let positionX: 'left' | 'right' = 'left';
  let x = anchorX;

  // A dense menu skips the check and stays on this side.
  if (isDense || x + width + extraPaddingX < bounds.right) {
    x += POINTER_GAP_PX;
  } else if (x - width - bounds.left > 0) {
    positionX = 'right';
    x -= POINTER_GAP_PX;
  } else {
    // Neither side has room, so the menu ignores the pointer.
    x = EDGE_MARGIN_PX;
  }

  if (marginSides) {
    // With `marginSides` 10 and a right bound of 305, a menu of 200 px at 103 reaches 303. As 313
    // is too far, it moves to 93.
    const reachedX = positionX === 'right' ? x : x + width;
    if (reachedX + extraPaddingX + marginSides >= bounds.right) {
      x -= marginSides;
    } else if (positionX === 'left' && x - marginSides <= 0) {
      x += marginSides;
    }
  }

  // `deltaX` is added last and has no influence on the choice of the side.
  return { positionX, x: x + deltaX };
}

function chooseSideY(anchorY: number, bounds: Box, height: number, { extraTopPadding = 0, isDense }: MenuLayout) {
  if (isDense || anchorY + height < bounds.bottom) return { positionY: 'top' as const, y: anchorY };
  const hasRoomAbove = anchorY - height >= bounds.top + extraTopPadding;
  // Without room above either, the menu's lower edge sits on the lower bound and the menu may
  // cover the anchor: 300 px at 250 within 0 to 500 fill 200 to 500.
  return { positionY: 'bottom' as const, y: hasRoomAbove ? anchorY : bounds.bottom };
}
