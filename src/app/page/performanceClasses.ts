import type { PerformanceSettings } from '../../global/types';

/** Style sheets disable an animation if the body has its class. */
const CLASS_NAMES = {
  pageTransitions: 'no-page-transitions',
  messageSendingAnimations: 'no-message-sending-animations',
  mediaViewerAnimations: 'no-media-viewer-animations',
  messageComposerAnimations: 'no-message-composer-animations',
  contextMenuAnimations: 'no-context-menu-animations',
  contextMenuBlur: 'no-menu-blur',
  rightColumnAnimations: 'no-right-column-animations',
  storyRibbonAnimations: 'no-story-ribbon-animations',
} satisfies Partial<Record<keyof PerformanceSettings, string>>;

/** Has to be called in the mutate phase. */
export function applyPerformanceSettings(settings: PerformanceSettings) {
  for (const [setting, className] of Object.entries(CLASS_NAMES)) {
    document.body.classList.toggle(className, !settings[setting as keyof typeof CLASS_NAMES]);
  }
}
