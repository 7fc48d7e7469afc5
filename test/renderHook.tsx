import Vexel, { render } from '../src/framework';

/** Runs a hook in its own component. `result` is its latest result, and `renders` contains all of them. */
export function renderHook<HookProps, Result>(useHook: (props: HookProps) => Result, initialProps: NoInfer<HookProps>) {
  const container = document.body.appendChild(document.createElement('div'));
  const renders: Result[] = [];

  const Probe = ({ hookProps }: { hookProps: HookProps }) => {
    renders.push(useHook(hookProps));
    return undefined;
  };

  function rerender(hookProps: HookProps) {
    render(<Probe hookProps={hookProps} />, container);
  }

  rerender(initialProps);

  return {
    renders,
    get result() {
      return renders[renders.length - 1];
    },
    rerender,
    unmount() {
      render(undefined, container);
      container.remove();
    },
  };
}
