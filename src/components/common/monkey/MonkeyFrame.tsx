import Vexel, { type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import './MonkeyFrame.scss';

type OwnProps = { size: number; isBig?: boolean; hasPreview: boolean; children: VexelNode };

/** Holds the animations of the monkey on top of each other. Until they have loaded, a picture stands in for them. */
const MonkeyFrame = ({ size, isBig, hasPreview, children }: OwnProps) => (
  <div
    id="monkey"
    className={joinClassNames('MonkeyFrame', isBig && 'big')}
    style={`width: ${size}px; height: ${size}px`}
    aria-hidden
  >
    {hasPreview && <div className="monkey-preview" />}
    {children}
  </div>
);

export default MonkeyFrame;
