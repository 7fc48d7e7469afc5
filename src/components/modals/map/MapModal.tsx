/*
 * Lets the user pick a map service and opens the location there in a new tab. The tab state
 * supplies the point and the zoom, `offer` turns a service into a choice of the dialog, and
 * `buildMapUrl` makes the address once that choice is selected.
 */
import Vexel, { memo, PLATFORM_IS_IOS, PLATFORM_IS_MACOS, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import type { TabState } from '../../../global/types';
import ChoiceDialog, { type DialogChoice } from '../../ui/dialogs/ChoiceDialog';
import { buildMapUrl, type MapProvider } from './mapLinks';

type OwnProps = { isOpen: boolean };
type StateProps = Pick<TabState, 'mapModal'>;

/** Asks which map service shall show a location. */
const MapModal = ({ isOpen, mapModal }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { closeMapModal } = getActions();

  const offer = (label: string, provider: MapProvider): DialogChoice => ({
    label,
    // `mapModal` is the prop of the current render, so it can still be read after the dialog has
    // been closed. With "noopener", the opened page gets no reference to this window.
    onSelect: () => {
      closeMapModal();
      if (mapModal) window.open(buildMapUrl(provider, mapModal.point, mapModal.zoom), '_blank', 'noopener');
    },
  });

  // Apple Maps is offered on iOS and macOS. On other platforms the first entry of the array is
  // false instead of a choice.
  return (
    <ChoiceDialog
      isOpen={isOpen}
      className="slim"
      title={translate('OpenMapWith')}
      texts={[]}
      choices={[
        (PLATFORM_IS_IOS || PLATFORM_IS_MACOS) && offer('Apple Maps', 'apple'),
        offer('Google Maps', 'google'),
        offer('Bing Maps', 'bing'),
        offer('Open Street Maps', 'osm'),
      ]}
      onClose={() => closeMapModal()}
    />
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ mapModal: selectTabRecord(global).mapModal }))(MapModal),
);
