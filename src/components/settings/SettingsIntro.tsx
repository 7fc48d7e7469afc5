import { LOCAL_VXS_ANIMATIONS } from '../../assets/localAnimations';
import Vexel, { type VexelNode } from '../../framework';
import AnimatedIcon from '../common/stickers/AnimatedIcon';
import './SettingsIntro.scss';

type OwnProps = { animation: keyof typeof LOCAL_VXS_ANIMATIONS; children?: VexelNode };

const SIZE = 100;

/** What a screen is about, below a picture that moves. */
const SettingsIntro = ({ animation, children }: OwnProps) => (
  <div className="SettingsIntro">
    <div className="animation">
      <AnimatedIcon size={SIZE} vxsUrl={LOCAL_VXS_ANIMATIONS[animation]} />
    </div>
    {children}
  </div>
);

export default SettingsIntro;
