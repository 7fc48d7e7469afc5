/*
 * Lets the user set a plain background colour by dragging in two areas, typing a code or pressing
 * a preset. All these ways end in `change`, which updates the local HSV colour at once and passes
 * the RGB colour on to be stored, at most once per animation frame. The stored colour is read back
 * only on mount, when the screen becomes active or inactive, or when the theme changes, so storing
 * doesn't disturb a drag.
 */
import Vexel, {
  type ElementEvent,
  memo,
  PointerButton,
  scheduleAnimationFrame,
  useDeferredEffect,
  useStableCallback,
  useState,
  useThrottledFunction,
} from '../../../framework';
import { getGlobal, withGlobal } from '../../../global';
import { selectTheme } from '../../../global/selectors';
import type { ThemeKey } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import { hexToRgb, type RgbColor, rgbToHex } from '../../../shared/colors';
import type { SettingsScreens } from '../../../shared/enums';
import { clampValue } from '../../../shared/numbers';
import type { ScreenProps } from '../../common/screens/screenTable';
import InputText from '../../ui/fields/InputText';
import { toPlainDigits } from '../../ui/fields/plainDigits';
import { chooseColor } from './backgroundChoice';
import { type HsvColor, hsvToRgb, readHexField, readRgbField, rgbToHsv } from './colorFields';
import './ColorPicker.scss';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive'>;
type StateProps = { theme: ThemeKey };
type Field = 'hex' | 'rgb';

/**
 * Each reader returns the text to show in its field, and a colour only if the text yields one.
 */
const FIELD_READERS = { hex: readHexField, rgb: readRgbField };

const DEFAULT_COLOR = '#e6ebee';
/**
 * Presets are compared as strings with the current hex code to find the active one, so they must
 * be written just as `rgbToHex` writes them, in lower case.
 */
const PRESET_COLORS = [
  ...[DEFAULT_COLOR, '#b2cee1', '#008dd0', '#c6e7cb', '#c4e1a6', '#60b16e'],
  ...['#ccd0af', '#a6a997', '#7a7072', '#fdd7af', '#fdb76e', '#dd8851'],
];

/** Lets the user choose a plain background colour, in a colour field or as a code. */
const ColorPicker = ({ isActive, theme }: OwnProps & StateProps) => {
  // The state is HSV because RGB would lose the hue: at value 0 every hue is black, and the hue
  // handle would jump when the user drags to the bottom of the field.
  const [color, setColor] = useState(readStoredColor(theme));
  const [isDragging, setIsDragging] = useState(false);
  /** The text in the field that is being edited. It isn't replaced by the formatted colour. */
  const [typed, setTyped] = useState<{ field: Field; text: string }>();

  // The colour may have changed because of another theme, a wallpaper or another window.
  useDeferredEffect(() => {
    // A hidden screen keeps its colour and reads the stored one when it becomes active again. A
    // half-typed text is dropped in either case.
    if (isActive) setColor(readStoredColor(theme));
    setTyped(undefined);
  }, [isActive, theme]);

  // Pointer moves can come faster than frames. The handle follows through the local state, while
  // the global state is spared the steps in between.
  const store = useThrottledFunction(
    (newColor: RgbColor) => chooseColor(theme, newColor),
    [theme],
    scheduleAnimationFrame,
  );
  const change = useStableCallback((newColor: HsvColor) => {
    setColor(newColor);
    store(hsvToRgb(newColor));
  });

  const rgb = hsvToRgb(color);
  const hex = rgbToHex(rgb);
  const hueHex = rgbToHex(hsvToRgb({ hue: color.hue, saturation: 1, value: 1 }));

  // One handler serves both pointerdown and pointermove. The press captures the pointer, so moves
  // keep arriving when it leaves the area; a move without capture is mere hovering and is ignored.
  function makeDragHandler(getColor: (x: number, y: number) => HsvColor) {
    return (event: ElementEvent<HTMLElement, PointerEvent>) => {
      const { currentTarget: area, button, pointerId, type, clientX, clientY } = event;
      if (type === 'pointerdown') {
        if (button !== PointerButton.Main) return;
        area.setPointerCapture(pointerId);
        setIsDragging(true);
        setTyped(undefined);
      } else if (!area.hasPointerCapture(pointerId)) {
        return;
      }
      // The position becomes a share of the area. With a left edge at 50 and a width of 200,
      // `clientX` 100 gives 0.25, and 300 gives 1.25, which is cut to 1 because a captured pointer
      // may be outside.
      const { left, top, width, height } = area.getBoundingClientRect();
      change(getColor(clampValue((clientX - left) / width, 0, 1), clampValue((clientY - top) / height, 0, 1)));
    };
  }
  // Saturation grows to the right and value grows upwards, hence `1 - y`: a point at x 0.25 and y
  // 0.4 has saturation 0.25 and value 0.6.
  const handleField = makeDragHandler((x, y) => ({ hue: color.hue, saturation: x, value: 1 - y }));
  const handleHue = makeDragHandler((x) => ({ ...color, hue: x }));
  // The browser releases the capture by itself on pointerup and pointercancel, so only the flag
  // has to be reset.
  const handleEnd = useStableCallback(() => setIsDragging(false));

  // The text is kept even while it isn't a colour yet, so the user can go on typing; the colour
  // changes only when the reader returns one.
  const handleText = (field: Field) => (event: ElementEvent<HTMLInputElement>) => {
    const { text, color: newColor } = FIELD_READERS[field](toPlainDigits(event.currentTarget.value));
    setTyped({ field, text });
    if (newColor) change(rgbToHsv(newColor));
  };

  // Only the field being edited shows the typed text, and the other one follows the colour. On
  // blur the typed text is dropped, so an unfinished code gives way to the current colour.
  function renderField(field: Field, label: string, text: string) {
    return (
      <InputText
        label={label}
        value={typed?.field === field ? typed.text : text}
        autoComplete="off"
        vexelExperimentControlled
        onChange={handleText(field)}
        onBlur={() => setTyped(undefined)}
      />
    );
  }

  return (
    <div className={joinClassNames('ColorPicker custom-scroll', isDragging && 'is-dragging')}>
      <section>
        <div
          className="color-picker"
          style={`--hue: ${hueHex}`}
          onPointerDown={handleField}
          onPointerMove={handleField}
          onPointerUp={handleEnd}
          onPointerCancel={handleEnd}
        >
          <div
            className="handle"
            style={`left: ${color.saturation * 100}%; top: ${(1 - color.value) * 100}%; background-color: ${hex}`}
          />
        </div>
        <div
          className="hue-picker"
          onPointerDown={handleHue}
          onPointerMove={handleHue}
          onPointerUp={handleEnd}
          onPointerCancel={handleEnd}
        >
          <div className="handle" style={`left: ${color.hue * 100}%; background-color: ${hueHex}`} />
        </div>
        <div className="color-texts">
          {renderField('hex', 'HEX', hex)}
          {renderField('rgb', 'RGB', `${rgb.r}, ${rgb.g}, ${rgb.b}`)}
        </div>
      </section>
      <section className="presets">
        {PRESET_COLORS.map((preset) => (
          <button
            key={preset}
            type="button"
            className={joinClassNames('preset', preset === hex && 'active')}
            style={`background-color: ${preset}`}
            aria-label={preset}
            aria-pressed={preset === hex}
            onClick={() => change(rgbToHsv(hexToRgb(preset)))}
          />
        ))}
      </section>
    </div>
  );
};

/**
 * A missing value, or one that doesn't start with '#', gives the default colour. The global state
 * is read directly here, without a subscription.
 */
function readStoredColor(theme: ThemeKey) {
  const { backgroundColor } = getGlobal().settings.themes[theme];
  return rgbToHsv(hexToRgb(backgroundColor?.startsWith('#') ? backgroundColor : DEFAULT_COLOR));
}

export default memo(withGlobal<OwnProps>((global): StateProps => ({ theme: selectTheme(global) }))(ColorPicker));
