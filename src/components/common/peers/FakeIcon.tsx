/*
 * Shows a translated label for a marked peer: one text for 'fake', the scam text for the other
 * values of `fakeType`.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import type { AppFakeType } from '../../../shared/types';
import './FakeIcon.scss';

type OwnProps = { fakeType: AppFakeType };

const FakeIcon = ({ fakeType }: OwnProps) => {
  const translate = useTranslateFunction();

  return <span className="FakeIcon">{translate(fakeType === 'fake' ? 'FakeMessage' : 'ScamMessage')}</span>;
};

export default memo(FakeIcon);
