/*
 * Shows a dialog made of translated paragraphs with a link between them. It keeps no state: the
 * parent decides through isOpen whether it is shown, and both ways of closing call onClose.
 */
import Vexel, { useTranslateFunction } from '../../../../framework';
import SafeLink from '../../../common/formattedText/SafeLink';
import { renderText } from '../../../common/helpers/renderText';
import AnswerButton from '../../../ui/dialogs/AnswerButton';
import Modal from '../../../ui/dialogs/Modal';

type OwnProps = { isOpen: boolean; onClose: () => void };

/** Explains why there are ads, and which data they use. */
const AboutAdsModal = ({ isOpen, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  // The address is a translation too, so it can differ by language. It is both the target and the
  // visible text of the link.
  const url = translate('SponsoredMessageAlertLearnMoreUrl');

  // Parts 1 to 3 stand above the link and part 4 below it.
  return (
    <Modal
      isOpen={isOpen}
      className="about-ads"
      title={translate('SponsoredMessageInfo')}
      hasCloseButton
      onClose={onClose}
    >
      {[1, 2, 3].map((part) => (
        <p>{renderText(translate(`SponsoredMessageInfoDescription${part}`), ['br'])}</p>
      ))}
      <p>
        <SafeLink url={url} text={url} />
      </p>
      <p>{renderText(translate('SponsoredMessageInfoDescription4'), ['br'])}</p>
      <div className="dialog-buttons mt-2">
        <AnswerButton onClick={onClose}>{translate('Close')}</AnswerButton>
      </div>
    </Modal>
  );
};

export default AboutAdsModal;
