const TOP_MARGIN_PX = 10;
const TOP_MARGIN_WITH_TOOLS_PX = 60;

/** How far from the top of the list its dates and the first unread message keep. */
export function getTopMargin(hasTools: boolean) {
  return hasTools ? TOP_MARGIN_WITH_TOOLS_PX : TOP_MARGIN_PX;
}
