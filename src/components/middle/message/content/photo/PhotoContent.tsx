/*
 * Connects the photo component to the global state. The selector supplies the transfer state, the
 * shared hook merges it with the content props, and the theme, selection and appendix settings are
 * added here.
 */
import Vexel from '../../../../../framework';
import { withGlobal } from '../../../../../global';
import Photo from '../../../../common/media/Photo';
import type { ContentProps } from '../contentKind';
import { useMediaProps } from '../mediaProps';
import { selectTransferState, type TransferState } from '../transferState';

const PhotoContent = (props: ContentProps & TransferState) => (
  <Photo
    {...useMediaProps(props)}
    theme={props.list.theme}
    isSelected={props.isSelected}
    shouldAffectAppendix={props.hasCustomAppendix}
  />
);

export default withGlobal<ContentProps>(selectTransferState)(PhotoContent);
