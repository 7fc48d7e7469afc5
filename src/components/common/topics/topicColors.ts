/*
 * Turns the colour number of a topic into a picture and a CSS variable. Both lookups go through
 * `getTopicColor`, so they agree on the colour and share its grey fallback.
 */
import blueUrl from '../../../assets/pictures/topics/blue.svg';
import greenUrl from '../../../assets/pictures/topics/green.svg';
import greyUrl from '../../../assets/pictures/topics/grey.svg';
import redUrl from '../../../assets/pictures/topics/red.svg';
import roseUrl from '../../../assets/pictures/topics/rose.svg';
import violetUrl from '../../../assets/pictures/topics/violet.svg';
import yellowUrl from '../../../assets/pictures/topics/yellow.svg';

type TopicColor = { name: string; imageUrl: string };

/** The keys are the colour numbers that the server stores for topics. */
export const TOPIC_ICON_COLORS: Record<number, TopicColor | undefined> = {
  7322096: { name: 'blue', imageUrl: blueUrl },
  9367192: { name: 'green', imageUrl: greenUrl },
  13338331: { name: 'violet', imageUrl: violetUrl },
  16478047: { name: 'red', imageUrl: redUrl },
  16749490: { name: 'rose', imageUrl: roseUrl },
  16766590: { name: 'yellow', imageUrl: yellowUrl },
};
const UNKNOWN_COLOR: TopicColor = { name: 'grey', imageUrl: greyUrl };

/**
 * Object keys are strings, hence the conversion. Keys that are integers are listed in ascending
 * order, so the order of the table's entries doesn't matter.
 */
export function getTopicColors() {
  return Object.keys(TOPIC_ICON_COLORS).map(Number);
}

export function getTopicIconImageUrl(iconColor?: number) {
  return getTopicColor(iconColor).imageUrl;
}

/**
 * Example: 9367192 gives `--color-topic-green`, and a missing number gives `--color-topic-grey`.
 */
export function getTopicColorCssVariable(iconColor?: number) {
  return `--color-topic-${getTopicColor(iconColor).name}`;
}

/**
 * 0 isn't in the table, so a missing number ends at the fallback like an unknown one.
 */
function getTopicColor(iconColor = 0) {
  return TOPIC_ICON_COLORS[iconColor] ?? UNKNOWN_COLOR;
}
