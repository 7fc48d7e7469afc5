/*
 * Shows a notice that this tab is no longer in use, with a reload as the only way on: the button
 * and the step back in the history share `reloadPage`.
 */
import inactivePicture from '../../../assets/pictures/inactive.png';
import Vexel, { useHistoryLayer, useTranslateFunction } from '../../../framework';
import Button from '../../ui/Button';
import './AppInactive.scss';

const reloadPage = () => window.location.reload();

/** Shown when another tab has become the active one. */
const AppInactive = () => {
  const translate = useTranslateFunction();
  // Active for as long as the notice is mounted, so going back reloads the app instead of
  // returning to a state this tab had before.
  useHistoryLayer({ isActive: true, shouldResetUrlHash: true, onBack: reloadPage });

  return (
    <div id="AppInactive" className="chat-background">
      <div className="content">
        <img src={inactivePicture} alt="" />
        <h3>{translate('Such error, many tabs')}</h3>
        <p>
          {translate('Parlevox supports only one active tab with the app.')}
          <br />
          {translate('Please reload this page to continue using this tab or close it.')}
        </p>
        <Button isText onClick={reloadPage}>
          {translate('Reload app')}
        </Button>
      </div>
    </div>
  );
};

export default AppInactive;
