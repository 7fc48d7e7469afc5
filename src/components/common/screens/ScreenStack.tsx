import Vexel, {
  attachEscHandler,
  attachSwipeBack,
  HAS_COARSE_POINTER,
  LAYER_TRANSITION,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getGlobal } from '../../../global';
import { useScreenFocus } from '../../ui/focus/useScreenFocus';
import Transition from '../../ui/transitions/Transition';
import WayBack from '../../ui/WayBack';
import ScreenHeader from './ScreenHeader';
import { getParentScreen, getScreenPath, type ScreenTable } from './screenTable';
import './ScreenStack.scss';

type OwnProps<Screen extends number, ContentProps> = {
  id: string;
  screens: ScreenTable<Screen, ContentProps>;
  contentProps?: ContentProps;
  currentScreen: Screen;
  isActive: boolean;
  shouldSkipTransition?: boolean;
  onScreenSelect: (screen: Screen) => void;
  /** Called when the user goes back from a screen without a parent. */
  onClose: () => void;
};

/**
 * Shows one screen of a table. The back button in its header, Escape, a swipe and the browser's back button lead to the
 * parent screen.
 */
const ScreenStack = <Screen extends number, ContentProps>({
  id,
  screens,
  contentProps,
  currentScreen,
  isActive,
  shouldSkipTransition,
  onScreenSelect,
  onClose,
}: OwnProps<Screen, ContentProps>) => {
  const translate = useTranslateFunction();
  const containerRef = usePersistentRef<HTMLDivElement>();
  const swipedScreenRef = usePersistentRef(currentScreen);
  const path = getScreenPath(screens, currentScreen, getGlobal());
  const openings = usePersistentRef({ path, counts: new Map<Screen, number>(), isSwipeTakenBack: false }).current;
  if (!openings.path.includes(currentScreen) && !openings.isSwipeTakenBack) {
    openings.counts.set(currentScreen, (openings.counts.get(currentScreen) ?? 0) + 1);
  }
  openings.path = path;
  openings.isSwipeTakenBack = false;

  const leave = useStableCallback((screen: Screen) => {
    const parent = getParentScreen(screens, screen, getGlobal());
    if (parent === undefined) onClose();
    else onScreenSelect(parent);
  });
  const goBack = useStableCallback(() => leave(currentScreen));

  useDeferredEffect(() => (isActive ? attachEscHandler(() => goBack(), `#${id}`) : undefined), [isActive]);
  useScreenFocus(containerRef, currentScreen);

  const handleSwipe = useStableCallback(() => {
    swipedScreenRef.current = currentScreen;
    goBack();
  });
  const handleSwipeCancel = useStableCallback(() => {
    openings.isSwipeTakenBack = true;
    onScreenSelect(swipedScreenRef.current);
  });
  useDeferredEffect(() => {
    if (!HAS_COARSE_POINTER) return undefined;
    return attachSwipeBack(containerRef.current!, {
      // There, a swipe shows the next photo.
      excludedClosestSelector: '.ProfileInfo',
      selectorToPreventScroll: `#${id} .custom-scroll`,
      onStart: handleSwipe,
      onCancel: handleSwipeCancel,
    });
  }, []);

  // The function has to stay the same, since `Transition` keeps using the one that it got for the screens below.
  const renderScreen = useStableCallback((_isShown: boolean, _isFrom: boolean, key: number) => {
    const screen = key as Screen;
    const entry = screens[screen];
    if (!entry) return undefined;

    const { title: Title, component: Content, tools: Tools } = entry;
    const props = {
      ...contentProps!,
      screen,
      isActive: isActive && screen === currentScreen,
      isOpen: isActive && path.includes(screen),
      onScreenSelect,
      onBack: goBack,
      onClose,
    };
    return (
      <div className="with-screen-header" dir={translate.isRtl ? 'rtl' : undefined}>
        <ScreenHeader title={typeof Title === 'string' ? translate(Title) : <Title {...props} />} onBack={goBack}>
          {Tools && <Tools {...props} />}
        </ScreenHeader>
        {/* The key changes when a screen is opened again, so that it doesn't contain text that the user has typed
            before. */}
        <Content key={openings.counts.get(screen)} {...props} />
      </div>
    );
  });

  return (
    <>
      <Transition
        ref={containerRef}
        id={id}
        className="ScreenStack"
        name={shouldSkipTransition ? 'none' : LAYER_TRANSITION}
        activeKey={currentScreen}
        renderCount={Math.max(...Object.keys(screens).map(Number)) + 1}
        withSwipeControl
      >
        {renderScreen}
      </Transition>
      {isActive && path.map((screen) => <WayBack key={screen} onBack={() => leave(screen)} />)}
    </>
  );
};

export default ScreenStack;
