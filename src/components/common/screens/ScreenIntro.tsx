import { LOCAL_VXS_ANIMATIONS } from '../../../assets/localAnimations';
import Vexel, { type VexelNode } from '../../../framework';
import AnimatedIcon from '../stickers/AnimatedIcon';
import './ScreenIntro.scss';

type OwnProps = { animation: keyof typeof LOCAL_VXS_ANIMATIONS; children?: VexelNode };

const SIZE = 100;

/** What a screen is about, below a picture that moves. */
const ScreenIntro = ({ animation, children }: OwnProps) => (
  <div className="ScreenIntro">
    <div className="animation">
      <AnimatedIcon size={SIZE} vxsUrl={LOCAL_VXS_ANIMATIONS[animation]} />
    </div>
    {children}
  </div>
);

export default ScreenIntro;
