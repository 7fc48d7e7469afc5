/*
 * Opens and closes the choice of a map service by setting or clearing `mapModal` in the tab's
 * state. The position is stored as `point`, and `zoom` stays undefined if the caller gives none.
 */
import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';
import type { AppGeoPoint } from '../../shared/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Lets the user choose the map service for this position. */
    openMapModal: { geoPoint: AppGeoPoint; zoom?: number; tabId?: number };
    closeMapModal: { tabId?: number } | undefined;
  }
}

addActionHandler('openMapModal', (global, _actions, { geoPoint, zoom, tabId }) =>
  writeTabState(global, { mapModal: { point: geoPoint, zoom } }, tabId),
);

addActionHandler('closeMapModal', (global, _actions, payload) =>
  writeTabState(global, { mapModal: undefined }, payload?.tabId),
);
