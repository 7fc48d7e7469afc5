// Screens of this bundle. Each must be exported under its own name.
import '../../../actions/calls/running';

export { default as ActiveCallHeader } from '../../calls/ActiveCallHeader';
export { default as GroupCall } from '../../calls/group/GroupCall';
export { default as PhoneCall } from '../../calls/phone/PhoneCall';
export { default as RatePhoneCallModal } from '../../calls/phone/RatePhoneCallModal';
