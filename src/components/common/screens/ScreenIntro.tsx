import { LOCAL_VXS_ANIMATIONS } from '../../../assets/localAnimations';
import Vexel, { type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import AnimatedIconWithThumb from '../stickers/AnimatedIconWithThumb';
import './ScreenIntro.scss';

type OwnProps = {
  animation: keyof typeof LOCAL_VXS_ANIMATIONS;
  /** The picture that is shown until the animation has loaded. */
  previewUrl?: string;
  isBig?: boolean;
  children?: VexelNode;
};

const SIZE = 100;
const BIG_SIZE = 160;

/** The introduction of a screen: an animation with a text below. */
const ScreenIntro = ({ animation, previewUrl, isBig, children }: OwnProps) => (
  <div className={joinClassNames('ScreenIntro', isBig && 'big')}>
    <div className="animation">
      <AnimatedIconWithThumb
        size={isBig ? BIG_SIZE : SIZE}
        vxsUrl={LOCAL_VXS_ANIMATIONS[animation]}
        previewUrl={previewUrl}
      />
    </div>
    {children}
  </div>
);

export default ScreenIntro;
