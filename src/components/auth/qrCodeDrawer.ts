/*
 * Configures one qr-code-styling instance per drawer and turns its output into an SVG element for
 * the page.
 */
import QRCodeStyling from 'qr-code-styling';
import centreUrl from '../../assets/pictures/qrCentre.svg';

/** Returns a function that draws a text as an SVG image. */
export function createQrCodeDrawer(size: number) {
  const styling = new QRCodeStyling({
    width: size,
    height: size,
    margin: 10,
    type: 'svg',
    image: centreUrl,
    dotsOptions: { type: 'rounded' },
    cornersSquareOptions: { type: 'extra-rounded' },
    imageOptions: { imageSize: 0.4, margin: 1, saveAsBlob: false },
    qrOptions: { errorCorrectionLevel: 'M' },
  });

  return async (text: string) => {
    // Only the text changes between calls; size, colours and picture stay as configured above.
    styling.update({ data: text });
    const image = (await styling.getRawData('svg')) as Blob;
    // The library delivers markup in a Blob, so each call parses a new root element.
    return new DOMParser().parseFromString(await image.text(), 'image/svg+xml').documentElement;
  };
}
