import Vexel, { type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import './MonkeyFrame.scss';

type OwnProps = { size: number; isBig?: boolean; hasPreview: boolean; children: VexelNode };

/** Contains the animations of the monkey, one above the other. A picture is shown until they have loaded. */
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
