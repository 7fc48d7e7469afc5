import Vexel, {
  memo,
  useImmediatePress,
  useStableCallback,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { withGlobal } from '../../../global';
import { selectProfileTitle } from './selectProfileTitle';
import './ProfileDoor.scss';

type OwnProps = {
  chatId: string;
  threadId?: number;
  onOpen: () => void;
  children: VexelNode;
};

/** Opens the profile when its content is pressed. Photos, emoji and the premium star have their own handlers. */
const ProfileDoor = ({ onOpen, children, title }: OwnProps & { title: string }) => {
  const translate = useTranslateFunction();
  const press = useImmediatePress(({ target }: MouseEvent) => {
    if (!(target as HTMLElement).closest('.emoji-status, .PremiumIcon')) onOpen();
  });
  const pressButton = useStableCallback((event: MouseEvent) => {
    event.stopPropagation();
    onOpen();
  });

  return (
    // biome-ignore lint/a11y: keyboard users and screen readers have the button inside
    <div className="ProfileDoor" onMouseDown={press.handleMouseDown} onClick={press.handleClick}>
      {children}
      <button type="button" className="door-button" aria-label={translate(title)} onClick={pressButton} />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId, threadId }) => ({ title: selectProfileTitle(global, chatId, threadId) }))(
    ProfileDoor,
  ),
);
