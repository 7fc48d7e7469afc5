import '../../../actions/ui/confetti';

export { default as ConfettiContainer } from './ConfettiContainer';
