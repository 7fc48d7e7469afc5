export * from './animation';
export * from './averageColor';
export * from './caret';
export * from './clipboard';
export { getDebugName, memo } from './componentInstance';
export { render } from './dom';
export * from './domHelpers';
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
export { addKeptClass, removeKeptClass, setKeptStyles, toggleKeptClass } from './domProps';
export * from './easing';
export type { Component, ElementKey, VexelNode, VirtualElement } from './elements';
export * from './environment';
export * from './fileDialog';
export * from './frameScheduler';
export * from './gestures';
export * from './hooks';
export type { HtmlProps, SvgProps } from './jsx';
export * from './keyHandlers';
export { getLayoutFlags, isMobileLayoutNow, isTabletLayoutNow, type LayoutFlags } from './layoutFlags';
export { disableLayoutReadGuard, enableLayoutReadGuard } from './layoutGuard';
export * from './mediaFiles';
export * from './mediaPlayback';
export * from './overlayLayers';
export {
  getIsForegroundPlayback,
  isHeavyAnimationRunning,
  isWindowUnfocused,
  startForegroundPlayback,
  startHeavyAnimation,
} from './pageFlags';
export * from './safeExecution';
export * from './scrolling';
export * from './scrollLock';
export { configureFramework, type FrameworkServices } from './services';
export * from './signals';
export * from './store';
export * from './swipeBack';
export { default } from './vexel';
export * from './vexelHooks';
export * from './viewport';
