/*
 * Draws the sign-in token as a QR code and replaces the picture when a new token arrives. The
 * effect on the token and the connection asks drawCode for an image, which loads the drawer module
 * on first use, and showImage then puts it into the container outside of the component's own
 * rendering. The isDrawn flag switches from the spinner to the code and is never set back, so the
 * spinner is only seen before the first code.
 */
import { resumeLanguage } from '../../app/localization';
import { LOCAL_VXS_ANIMATIONS } from '../../assets/localAnimations';
import Vexel, {
  handleError,
  queueMutateTask,
  useDeferredEffect,
  useOpenClassNames,
  usePersistentRef,
  useState,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import type { GlobalState } from '../../global/types';
import { joinClassNames } from '../../shared/classNames';
import { renderText } from '../common/helpers/renderText';
import AnimatedIcon from '../common/stickers/AnimatedIcon';
import Button from '../ui/Button';
import Loading from '../ui/placeholders/Loading';
import AuthForm from './AuthForm';
import LanguageOffer from './LanguageOffer';
import { useIsOffline } from './useIsOffline';
import './AuthQrCode.scss';

type StateProps = Pick<GlobalState, 'connectionState' | 'authState' | 'authQrCode'> & { language: string };

const CODE_SIZE = 280;
const PLANE_SIZE = 40;

/**
 * The promise is kept outside of the component, so a user who leaves this screen and returns gets
 * the same drawer without another import.
 */
let drawerLoad: ReturnType<typeof loadDrawer> | undefined;

const AuthQrCode = ({ connectionState, authState, authQrCode, language }: StateProps) => {
  const { returnToAuthPhoneNumber } = getActions();
  const translate = useTranslateFunction();
  const containerRef = usePersistentRef<HTMLDivElement>();
  const [isDrawn, setIsDrawn] = useState(false);
  const transitionClassNames = useOpenClassNames(isDrawn);

  const isConnected = connectionState === 'connectionStateReady';
  const isOffline = useIsOffline(isConnected);
  const token = authQrCode?.token;

  // The language is read but isn't a dependency, so only a change of the connection runs this.
  useDeferredEffect(() => {
    if (isConnected) void resumeLanguage(language);
  }, [isConnected]);

  // While the client is offline, the last code stays visible until there is a new one.
  useDeferredEffect(() => {
    // A token that arrives offline isn't drawn yet. The effect runs again with the connection and
    // then takes the current token.
    if (!token || !isConnected) return undefined;

    // Drawing is asynchronous, so the image of an old token could arrive after that of a new one.
    // The cleanup marks the old run, and its image is dropped.
    let isLatest = true;
    drawCode(`vx://login?token=${token}`).then((image) => {
      if (!isLatest) return;
      queueMutateTask(() => {
        if (containerRef.current) showImage(containerRef.current, image);
      });
      setIsDrawn(true);
    }, handleError);
    return () => {
      isLatest = false;
    };
  }, [token, isConnected]);

  return (
    <AuthForm id="auth-qr-form" className="qr">
      <div className="qr-outer">
        <div className={joinClassNames('qr-inner', transitionClassNames)}>
          <div ref={containerRef} className="qr-container" style={`width: ${CODE_SIZE}px; height: ${CODE_SIZE}px`} />
          {/* On a slow line, the player of animations would delay the connection. */}
          {isDrawn && (
            <AnimatedIcon
              vxsUrl={LOCAL_VXS_ANIMATIONS.QrPlane}
              size={PLANE_SIZE}
              className="qr-plane"
              nonInteractive
              noLoop={false}
            />
          )}
        </div>
        {!isDrawn && (
          <div className="qr-loading">
            <Loading />
            {isOffline && <p role="status">{translate('WaitingForNetwork')}</p>}
          </div>
        )}
      </div>
      <h1>{translate('Login.QR.Title')}</h1>
      <ol>
        <li>
          <span>{translate('Login.QR.Help1')}</span>
        </li>
        <li>
          <span>{renderText(translate('Login.QR2.Help2'), ['simple_markdown'])}</span>
        </li>
        <li>
          <span>{translate('Login.QR.Help3')}</span>
        </li>
      </ol>
      {(authState || isOffline) && (
        <Button isText onClick={() => returnToAuthPhoneNumber()}>
          {translate('Login.QR.Cancel')}
        </Button>
      )}
      <LanguageOffer />
    </AuthForm>
  );
};

async function loadDrawer() {
  const { createQrCodeDrawer } = await import('./qrCodeDrawer');
  return createQrCodeDrawer(CODE_SIZE);
}

async function drawCode(text: string) {
  // The promise is stored before anything is awaited, so calls that overlap share one import.
  drawerLoad ??= loadDrawer();
  try {
    return await (await drawerLoad)(text);
  } catch (error) {
    // After an error, the module is requested again for the next code.
    drawerLoad = undefined;
    // The error is passed on, because the effect reports it with handleError.
    throw error;
  }
}

/** Only replaces the content of the existing image, so that a new code doesn't flicker. */
function showImage(container: HTMLElement, image: Element) {
  // The first image is appended whole. Later ones only give their child nodes, so the attributes
  // of the first stay in place. This relies on one drawer with a fixed CODE_SIZE for all codes.
  const shown = container.firstElementChild;
  if (shown) shown.replaceChildren(...image.childNodes);
  else container.append(image);
}

export default withGlobal(
  ({ connectionState, authState, authQrCode, settings }): StateProps => ({
    connectionState,
    authState,
    authQrCode,
    language: settings.byKey.language,
  }),
)(AuthQrCode);
