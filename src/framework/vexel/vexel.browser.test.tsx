/*
 * Renders small trees into a real document and checks the DOM that results. A test mounts its tree
 * with `renderInPage`, changes it by rendering into the same container again or through a state
 * setter that a component has handed out, and reads the page afterwards. What `render` does can be
 * read at once, while a change of state shows only after `pageUpdated`. The last test does without
 * written expectations: it compares a page that has gone through many changes with one rendered
 * from nothing.
 */
import { expect, test, vi } from 'vitest';
import { pageUpdated, renderInPage } from '../../../test/page';
import { SeededRandom } from '../../../test/simulation/simulatedTime';
import Vexel, {
  addKeptClass,
  memo,
  removeKeptClass,
  render,
  setErrorHandler,
  setKeptStyles,
  usePersistentRef,
  useState,
  type VexelNode,
  type VirtualElement,
} from '../index';
import { ElementKind } from './elements';

/**
 * Gives a text child as its value and another child as the name of its kind, which relies on the
 * reverse mapping of a numeric enum.
 */
function describeChildren(children: VirtualElement[]) {
  return children.map((child) => (child.type === ElementKind.Text ? child.value : ElementKind[child.type]));
}

// The inner list is flattened. `false` before 'a' and `null` before 'b' leave an `Empty` that
// keeps later children at their index, while the empty values after 'b' are cut off. The number 0
// counts as text.
test('positions of children do not depend on conditions', () => {
  const { children } = Vexel.createElement('div', null, false, 'a', [0, null, 'b', undefined], '', null);
  expect(describeChildren(children)).toEqual(['Empty', 'a', '0', 'Empty', 'b']);
});

// Even an empty output needs one node, here with empty text, or a later output would not know
// where to go. In the list with a gap, `null` becomes such a node, but the `false` at its end does
// not.
test.each<[string, VexelNode, string[]]>([
  ['nothing', null, ['']],
  ['an empty list', [], ['']],
  ['true', true, ['true']],
  ['a list with a gap', ['a', null, 'b', false], ['a', '', 'b']],
])('a component that returns %s holds its place in the page', async (_, output, texts) => {
  let setOutput: (output: VexelNode) => void;
  function Changing() {
    const [value, setValue] = useState<VexelNode>(output);
    setOutput = setValue;
    return value;
  }
  const container = renderInPage(
    <div>
      <i />
      <Changing />
      <b />
    </div>,
  );
  // Leaves out the `<i>` and the `<b>`, so that just the nodes of the component remain.
  const nodes = Array.from(container.firstChild!.childNodes).slice(1, -1);
  expect(nodes.map((node) => node.textContent)).toEqual(texts);

  // One output grows into two elements here, which must land between the neighbours and not at the
  // end of the parent.
  setOutput!([<u key="1">1</u>, <u key="2">2</u>]);
  await pageUpdated();
  expect(container.innerHTML).toBe('<div><i></i><u>1</u><u>2</u><b></b></div>');
});

test('a component that throws keeps its output, is reported once and stops nobody else', async () => {
  const onError = vi.fn();
  setErrorHandler(onError);
  // Keeps the error that this test provokes out of the test output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const setters: ((value: number) => void)[] = [];
  function Counter({ limit }: { limit: number }) {
    const [count, setCount] = useState(0);
    // Stands before the `throw`, so a failing render adds its setter too.
    setters.push(setCount);
    if (count > limit) throw new Error('over the limit');
    return <b>{count}</b>;
  }
  const container = renderInPage(
    <div>
      <Counter limit={0} />
      <Counter limit={5} />
    </div>,
  );

  // The copy holds the two setters of the first render, since further renders push more. With 3,
  // the first counter is over its limit of 0 and keeps showing 0. The second is within its limit
  // of 5 and shows 3, hence '03'.
  for (const setCount of setters.slice()) setCount(3);
  await pageUpdated();
  expect(container.textContent).toBe('03');
  expect(onError).toHaveBeenCalledOnce();
});

test('a parent and its child with changes of their own render once each', async () => {
  const renders: string[] = [];
  const setters: Record<string, (change: (value: number) => number) => void> = {};
  function Child({ value }: { value: number }) {
    const [own, setOwn] = useState(0);
    setters.child = setOwn;
    renders.push(`child ${value} ${own}`);
    return `${value}${own}`;
  }
  function Parent() {
    const [value, setValue] = useState(0);
    setters.parent = setValue;
    renders.push(`parent ${value}`);
    return <Child value={value} />;
  }
  const container = renderInPage(<Parent />);
  // Drops the entries of the first render, so that the list below holds the update alone.
  renders.length = 0;

  // The child asks first, yet the parent has to render first, because the child's props come from
  // it. That one render of the child must also take in its own two changes: `own` goes from 0 to 2
  // and `value` from 0 to 1, which shows as '12'.
  setters.child((value) => value + 1);
  setters.parent((value) => value + 1);
  setters.child((value) => value + 1);
  await pageUpdated();
  expect(renders).toEqual(['parent 1', 'child 1 2']);
  expect(container.textContent).toBe('12');
});

test('memo compares names and values of props', () => {
  const renders: object[] = [];
  const Shown = memo((props: { a?: number; b?: number }) => {
    renders.push(props);
    return JSON.stringify(props);
  });
  const container = renderInPage(<Shown a={1} />);
  // The props are a new object with equal content, so comparing the objects themselves would
  // render again.
  render(<Shown a={1} />, container);
  expect(renders).toHaveLength(1);
  // Both props objects have one entry with the value 1. A comparison of counts and values without
  // names would miss this change.
  render(<Shown b={1} />, container);
  expect(container.textContent).toBe('{"b":1}');
});

test('props become properties, attributes and styles, and leave nothing behind', () => {
  const Box = ({ isRich }: { isRich: boolean }) =>
    isRich ? (
      <div
        className="a"
        id="x"
        tabIndex={-1}
        hidden
        title="t"
        role="tooltip"
        data-n={1}
        aria-label="l"
        style="top: 1px"
      />
    ) : (
      <div />
    );
  const container = renderInPage(<Box isRich />);
  const node = container.firstElementChild as HTMLElement;
  expect(node.outerHTML).toBe(
    '<div class="a" id="x" tabindex="-1" hidden="" title="t" role="tooltip" data-n="1" aria-label="l" style="top: 1px;"></div>',
  );
  // Both branches give a `div` in the same place, so the node is reused and the old props have to
  // be taken off it one by one. Class and style stay behind as empty attributes.
  render(<Box isRich={false} />, container);
  expect(container.firstChild).toBe(node);
  expect(node.outerHTML).toBe('<div class="" style=""></div>');
});

test('classes and styles that code sets by itself outlive renders', () => {
  const Box = ({ name }: { name: string }) => <div className={name} style={`left: ${name.length}px`} />;
  const container = renderInPage(<Box name="a" />);
  const node = container.firstElementChild as HTMLElement;
  // Two classes in one string. One of them is removed again below, before the component renders
  // anew.
  addKeptClass(node, 'open shown');
  setKeptStyles(node, { top: '1px', '--size': '2' });
  removeKeptClass(node, 'shown');

  // The render changes its own class from 'a' to 'bb' and its own `left` from 1px to 2px. It may
  // not simply overwrite the two attributes, or 'open', `top` and `--size` would be lost.
  render(<Box name="bb" />, container);
  expect(node.className).toBe('open bb');
  expect(node.style.cssText).toBe('left: 2px; top: 1px; --size: 2;');
});

test('drawings get the namespace that they need', () => {
  const container = renderInPage(
    <svg viewBox="0 0 1 1" className="icon">
      <title>t</title>
      <path d="M0 0" />
      <foreignObject>
        <p>text</p>
      </foreignObject>
    </svg>,
  );
  expect(container.querySelector('path')).toBeInstanceOf(SVGPathElement);
  // Inside `foreignObject` the namespace has to change back to HTML, or the paragraph would be an
  // unknown SVG element without its layout.
  expect(container.querySelector('p')).toBeInstanceOf(HTMLParagraphElement);
  expect(container.querySelector('svg')!.outerHTML).toContain('<svg viewBox="0 0 1 1" class="icon">');
});

test('a ref holds the node as long as that is in the page, also when another element takes the ref over', () => {
  const refs: { current: HTMLElement | undefined }[] = [];
  function Pair({ isSecond, isGone }: { isSecond: boolean; isGone?: boolean }) {
    const ref = usePersistentRef<HTMLElement>();
    refs[0] = ref;
    return isGone ? undefined : (
      <div>
        <b ref={isSecond ? undefined : ref} />
        <i ref={isSecond ? ref : undefined} />
      </div>
    );
  }
  const container = renderInPage(<Pair isSecond />);
  expect(refs[0].current!.tagName).toBe('I');
  // `<b>` stands before `<i>`. If the ref were set for `<b>` and then emptied on behalf of `<i>`,
  // it would end up empty, so an element that gives up a ref must not clear what another has put
  // there.
  render(<Pair isSecond={false} />, container);
  expect(refs[0].current!.tagName).toBe('B');
  render(<Pair isSecond={false} isGone />, container);
  expect(refs[0].current).toBeUndefined();
});

test('a ref that a row was given is empty again once the row has gone', () => {
  const ref = { current: undefined as HTMLImageElement | undefined };
  const Row = ({ text, isMarked }: { text: string; isMarked: boolean }) => (
    <li>
      {text}
      <img alt="" ref={isMarked ? ref : undefined} />
    </li>
  );
  const List = ({ rows, text }: { rows: number[]; text: string }) => (
    <ul>
      {rows.map((row) => (
        <Row key={row} text={text} isMarked={row === 4} />
      ))}
    </ul>
  );
  const container = renderInPage(<List rows={[1, 2, 3, 4]} text="a" />);
  // Updates the rows before one of them goes, so the ref must survive an update and still be
  // emptied by the later removal.
  render(<List rows={[1, 2, 3, 4]} text="b" />, container);
  expect(ref.current).toBe(container.querySelectorAll('img')[3]);
  render(<List rows={[1, 2, 3]} text="b" />, container);
  expect(ref.current).toBeUndefined();
});

test('a cached element can go and come back', () => {
  // Created once, so the same object is mounted, removed and mounted again. Whatever the renderer
  // remembers on it from the first time must not pass for a node that is still in the page.
  const cached = <b>cached</b>;
  const Box = ({ isShown }: { isShown: boolean }) => <div>{isShown ? cached : <i />}</div>;
  const container = renderInPage(<Box isShown />);
  render(<Box isShown={false} />, container);
  render(<Box isShown />, container);
  expect(container.innerHTML).toBe('<div><b>cached</b></div>');
});

test('two cached components can take turns in one place', () => {
  const Name = ({ text }: { text: string }) => <b>{text}</b>;
  // Same component, same place, but two lasting element objects. The sequence is first, second,
  // first, so the return to `first` must be noticed although that object was rendered before.
  const [first, second] = [<Name text="first" />, <Name text="second" />];
  const Box = ({ isFirst }: { isFirst: boolean }) => <div>{isFirst ? first : second}</div>;
  const container = renderInPage(<Box isFirst />);
  for (const isFirst of [false, true]) render(<Box isFirst={isFirst} />, container);
  expect(container.textContent).toBe('first');
});

test('an element in two places changes in both', () => {
  const Twice = ({ text }: { text: string }) => {
    // One object stands in two places of the same tree, and each place needs a DOM node of its
    // own. With room for one node per element, one of the texts would stay 'old'.
    const shown = <b>{text}</b>;
    return (
      <div>
        {shown}
        <i>{shown}</i>
      </div>
    );
  };
  const container = renderInPage(<Twice text="old" />);
  render(<Twice text="new" />, container);
  expect(container.textContent).toBe('newnew');
});

// These elements exist once for the whole test, so the same objects turn up in different places,
// in successive trees and in both containers at the same time.
test('after any change the page shows what a first render would', () => {
  const Line = () => <hr />;
  const tag = <b>shared</b>;
  const component = <Line />;
  const fragment = (
    <>
      {tag}
      <Line />
    </>
  );
  const tree = (
    <p>
      <input value="shared" />
      <b title="shared">
        <Line />
      </b>
    </p>
  );
  const shared = [tag, component, fragment, tree, [tag, tree]];

  type Seeds = { kinds: number; values: number; depth?: number };
  // The tree follows from the props alone, so equal seeds give equal trees in both containers. Two
  // generators keep the draws for texts and props from using up draws for the structure.
  const Page = ({ kinds, values, depth = 0 }: Seeds) =>
    renderRandom(new SeededRandom(kinds).below, new SeededRandom(values).below, depth);

  /** The seed `kinds` decides which elements stand where, and the seed `values` decides their texts and props. */
  function renderRandom(kind: (limit: number) => number, value: (limit: number) => number, depth: number): VexelNode {
    const className = value(3) ? `c${value(3)}` : undefined;
    const text = value(4) || undefined;
    // Beyond depth 4 only the first six cases can come up. None of them goes deeper, which ends
    // the recursion.
    switch (kind(depth > 4 ? 6 : 12)) {
      case 0:
        return text;
      case 1:
        return <b className={className}>{text}</b>;
      case 2:
        return <input className={className} value={value(3)} />;
      case 3:
        return (
          <svg className={className ?? 'icon'}>
            <title>{text}</title>
          </svg>
        );
      case 4:
        // When 0 is drawn, the number itself is the child. `kind(2)` is not drawn then, so the
        // structure that follows can change as well.
        return value(5) && <i title={className}>{kind(2) ? text : 'fixed'}</i>;
      case 5:
        return shared[kind(shared.length)];
      case 6:
        // Few different seeds, so that a nested page often meets the same props again.
        return <Page kinds={kind(8) + 100} values={value(9)} depth={depth + 1} />;
      case 7:
        return <>{renderChildren()}</>;
      case 8: {
        // Rendered once and used twice, at two depths of the same output.
        const twice = renderRandom(kind, value, depth + 1);
        return [twice, <div className={className}>{twice}</div>];
      }
      default:
        return <div className={className}>{renderChildren()}</div>;
    }

    function renderChildren() {
      return Array.from({ length: kind(4) }, () => renderRandom(kind, value, depth + 1));
    }
  }

  const show = (container: HTMLElement) => {
    // `innerHTML` does not show what an input holds at the moment, so the values are appended.
    const values = Array.from(container.querySelectorAll('input'), (input) => input.value);
    // A reused node keeps an empty class attribute that a new node does not have, and this
    // difference is none that counts.
    return container.innerHTML.replaceAll(' class=""', '') + values;
  };
  // This container is never emptied: it passes from each tree to the next, 1995 times.
  const container = renderInPage(<Page kinds={0} values={0} />);
  for (let kinds = 1; kinds < 400; kinds++) {
    for (let values = 0; values < 5; values++) {
      const fresh = document.createElement('div');
      render(<Page kinds={kinds} values={values} />, container);
      render(<Page kinds={kinds} values={values} />, fresh);
      // Compares plain strings first and calls `expect` just for a difference, with the seed in
      // the message.
      if (show(container) !== show(fresh)) expect(`${kinds}: ${show(container)}`).toBe(`${kinds}: ${show(fresh)}`);
      // Unmounts the components of the fresh container, which would otherwise stay alive through
      // the rest of the loop.
      render(undefined, fresh);
    }
  }
});
