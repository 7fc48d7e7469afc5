/*
 * Lays out buttons and spinners in their colours, states, sizes and forms. `Row` does most of the
 * work: it repeats one set of props over the interaction states, and the examples call it once for
 * each colour. The buttons have no click handlers, so nothing here changes when they are pressed.
 */
import Button, { type ButtonProps } from '../../../../src/components/ui/Button';
import Loading from '../../../../src/components/ui/placeholders/Loading';
import Spinner from '../../../../src/components/ui/placeholders/Spinner';
import Vexel from '../../../../src/framework';
import type { KitSection } from '../section';

/**
 * `as const` keeps the literal types, so each entry can be passed as the `color` of a button; a
 * plain array would widen them to string.
 */
const COLORS = [
  'primary',
  'secondary',
  'gray',
  'danger',
  'translucent',
  'translucent-white',
  'translucent-black',
  'translucent-bordered',
  'adaptive',
  'dark',
  'green',
] as const;
/**
 * The values go into `data-state` and must be spelled as the screenshots expect them. The first
 * entry is undefined and stands for a button at rest.
 */
const STATES = [undefined, 'hover', 'focus focus-visible', 'active'];

/**
 * Makes six buttons: one for each of the four states, then a disabled one and a round one with an
 * icon. `props` is spread after `fluid` and `size`, so a caller can change those, but before
 * `disabled` and the label, which therefore hold in any case. The state sits on a wrapper because
 * it applies to the first control inside.
 */
const Row = (props: ButtonProps) => (
  <div className="row">
    {STATES.map((state) => (
      <div data-state={state}>
        <Button fluid size="smaller" {...props}>
          {props.color}
        </Button>
      </div>
    ))}
    <Button fluid size="smaller" {...props} disabled>
      disabled
    </Button>
    <Button round size="smaller" {...props} ariaLabel="Search">
      <i className="icon icon-search" />
    </Button>
  </div>
);

/**
 * The backdrop of the colours runs from transparent to a solid green at 60 %, so the translucent
 * buttons can be judged both on the page and on a strong colour.
 */
export default {
  title: 'Buttons',
  examples: {
    'Colours: plain, hovered, focused, pressed': () => (
      <div style="background: linear-gradient(90deg, transparent, #7a9 60%)">
        {COLORS.map((color) => (
          <Row color={color} />
        ))}
      </div>
    ),
    'Only coloured text': () => (
      <>
        {(['primary', 'danger', 'translucent'] as const).map((color) => (
          <Row color={color} isText />
        ))}
      </>
    ),
    // Each size yields three buttons, and `flatMap` puts all nine into one row instead of three
    // nested lists. The icon buttons need an `ariaLabel`, as they have no text to be named by.
    Sizes: () => (
      <div className="row">
        {(['default', 'smaller', 'tiny'] as const).flatMap((size) => [
          <Button fluid size={size}>
            {size}
          </Button>,
          <Button fluid size={size}>
            <i className="icon icon-add-user" />
            With icon
          </Button>,
          <Button round size={size} color="translucent" ariaLabel="More">
            <i className="icon icon-more" />
          </Button>,
        ])}
      </div>
    ),
    // The buttons outside the inner row are not `fluid`, and the last one has a label long enough
    // to show how it behaves when space runs out.
    Forms: () => (
      <div className="column">
        <Button ripple>Next</Button>
        <br />
        <Button isLoading>Next</Button>
        <br />
        <Button isText isLoading>
          Next
        </Button>
        <br />
        <Button isText size="smaller" isLoading>
          Next
        </Button>
        <br />
        <Button withPremiumGradient isShiny>
          Subscribe
        </Button>
        <br />
        <div className="row">
          <Button pill fluid size="smaller">
            Pill
          </Button>
          <Button fluid isRectangular size="smaller">
            Rectangular
          </Button>
          <Button fluid faded size="smaller">
            Faded
          </Button>
          <Button fluid href="#link" size="smaller">
            Link
          </Button>
        </div>
        <br />
        <Button size="smaller">A label that is too long for one line on a narrow telephone</Button>
      </div>
    ),
    // The coloured ground keeps both the white and the black spinners visible, which a page in a
    // single theme would not.
    Spinners: () => (
      <div className="row" style="background: #7a9; padding: 1rem">
        {(['blue', 'white', 'black', 'green', 'gray', 'yellow'] as const).map((color) => (
          <Spinner color={color} />
        ))}
        <Spinner color="white" backgroundColor="dark" />
        <Spinner color="black" backgroundColor="light" />
        <Loading />
      </div>
    ),
  },
} satisfies KitSection;
