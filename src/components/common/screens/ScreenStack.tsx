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
import Transition from '../../ui/transitions/Transition';
import { useScreenFocus } from '../../ui/transitions/useScreenFocus';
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
  /** Leads out, from a screen without a parent. */
  onClose: () => void;
};

/** Takes a sideways drag for itself. */
const DRAGGED = '.ProfileInfo, .color-picker, .hue-picker';

/** Shows one screen of a table. Its header, Escape, a swipe and the browser's back button lead to the parent. */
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

  useDeferredEffect(() => (isActive ? attachEscHandler(() => goBack()) : undefined), [isActive]);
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
      excludedClosestSelector: DRAGGED,
      selectorToPreventScroll: `#${id} .custom-scroll`,
      onSwipeRightStart: handleSwipe,
      onCancel: handleSwipeCancel,
    });
  }, []);

  // Stable, since the screens below are drawn by what the transition got when they were on top.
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
        {/* Whoever opens a screen anew finds nothing of what was typed there and given up. */}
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
