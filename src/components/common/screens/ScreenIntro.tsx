import { LOCAL_VXS_ANIMATIONS } from '../../../assets/localAnimations';
import Vexel, { type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import AnimatedIconWithThumb from '../stickers/AnimatedIconWithThumb';
import './ScreenIntro.scss';

type OwnProps = {
  animation: keyof typeof LOCAL_VXS_ANIMATIONS;
  /** Stands in for the animation until it has loaded. */
  previewUrl?: string;
  isBig?: boolean;
  children?: VexelNode;
};

const SIZE = 100;
const BIG_SIZE = 160;

/** What a screen is about, below a picture that moves. */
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
