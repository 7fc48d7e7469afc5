/*
 * Renders an empty left column with the real styles and compares its width with the calculated
 * one, so the stylesheet and `getDefaultLeftColumnWidth` have to change together.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderInPage } from '../../../test/page';
import Vexel, { REM } from '../../framework';
import { getDefaultLeftColumnWidth } from '../../shared/leftColumnWidth';
import '../../styles/index.scss';
import './Main.scss';

test.each([800, 1100, 1400, 2560])(
  'in a window of %i px, the code knows the width of the left column',
  async (width) => {
    // The styles may depend on the width of the window, so it is set before anything is measured.
    await page.viewport(width, 800);
    const main = renderInPage(
      <div id="Main">
        <div id="LeftColumn" />
      </div>,
    );
    const column = main.querySelector<HTMLElement>('#LeftColumn')!;
    expect(column.offsetWidth).toBe(getDefaultLeftColumnWidth(width, REM));
  },
);
