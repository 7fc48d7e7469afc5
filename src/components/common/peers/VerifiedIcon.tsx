/*
 * Draws a badge as inline SVG with two colours from CSS variables and a translated label for
 * screen readers.
 */
import Vexel, { useTranslateFunction } from '../../../framework';
import './VerifiedIcon.scss';

/**
 * The order of the paths matters: SVG paints later shapes on top, so the check mark has to follow
 * the badge. The hook inside the JSX is valid because it runs on each render.
 */
const VerifiedIcon = () => (
  <svg className="VerifiedIcon" viewBox="0 0 24 24" role="img" aria-label={useTranslateFunction()('Verified')}>
    <path
      d="M12 3.3C13.3 3.3 13.8 4.8 14.9 5.2C15.9 5.6 17.2 4.9 18.1 5.9C19.1 6.8 18.4 8.1 18.8 9.1C19.2 10.2 20.7 10.7 20.7 12C20.7 13.3 19.2 13.8 18.8 14.9C18.4 15.9 19.1 17.2 18.1 18.1C17.2 19.1 15.9 18.4 14.9 18.8C13.8 19.2 13.3 20.7 12 20.7C10.7 20.7 10.2 19.2 9.1 18.8C8.1 18.4 6.8 19.1 5.9 18.1C4.9 17.2 5.6 15.9 5.2 14.9C4.8 13.8 3.3 13.3 3.3 12C3.3 10.7 4.8 10.2 5.2 9.1C5.6 8.1 4.9 6.8 5.9 5.9C6.8 4.9 8.1 5.6 9.1 5.2C10.2 4.8 10.7 3.3 12 3.3Z"
      fill="var(--color-fill)"
    />
    <path
      d="M8.6 11.3C8.2 11 7.7 11 7.4 11.3C7 11.7 7 12.2 7.4 12.5L10.2 15.4C10.6 15.7 11.1 15.7 11.4 15.4L16.6 10.2C17 9.8 17 9.3 16.6 9C16.3 8.6 15.8 8.6 15.4 9L10.8 13.6L8.6 11.3Z"
      fill="var(--color-checkmark)"
    />
  </svg>
);

export default VerifiedIcon;
