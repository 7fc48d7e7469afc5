export { disableLayoutReadGuard, enableLayoutReadGuard } from './debug/layoutGuard';
export {
  type DomPhase,
  getDomPhase,
  measureDuringMutate,
  mutateDuringMeasure,
  queueMeasureTask,
  queueMutateAfterMeasure,
  queueMutateTask,
  queueReflowTask,
  type ReflowTask,
} from './domPhases';
export * from './frameScheduler';
export * from './hooks';
export * from './media/averageColor';
export * from './media/mediaFiles';
export * from './media/mediaPlayback';
export * from './motion/animation';
export * from './motion/easing';
export * from './motion/fastScroll';
export * from './motion/gestures';
export * from './motion/scrolling';
export * from './motion/swipeBack';
export * from './page/caret';
export * from './page/clipboard';
export * from './page/domHelpers';
export * from './page/environment';
export * from './page/fileDialog';
export { watchAddress } from './page/historyLayers';
export * from './page/keyHandlers';
export { getLayoutFlags, isMobileLayoutNow, isTabletLayoutNow, type LayoutFlags } from './page/layoutFlags';
export * from './page/overlayLayers';
export * from './page/scrollLock';
export * from './page/typingAhead';
export * from './page/viewport';
export {
  getIsForegroundPlayback,
  isHeavyAnimationRunning,
  isWindowUnfocused,
  startForegroundPlayback,
  startHeavyAnimation,
} from './pageFlags';
export * from './safeExecution';
export { configureFramework, type FrameworkServices } from './services';
export * from './signals';
export * from './store';
export { getDebugName, memo } from './vexel/componentInstance';
export { render } from './vexel/dom';
export { addKeptClass, removeKeptClass, setKeptStyles, toggleKeptClass } from './vexel/domProps';
export type { Component, ElementKey, VexelNode, VirtualElement } from './vexel/elements';
export type { ElementEvent, HtmlProps, SvgProps } from './vexel/jsx';
export * from './vexel/primitiveHooks';
export { default } from './vexel/vexel';
