export { default as PremiumLimitReachedModal } from './PremiumLimitReachedModal';
