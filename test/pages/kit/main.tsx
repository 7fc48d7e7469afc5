import '../../../src/styles/index.scss';
import { switchTheme } from '../../../src/app/theme/theme';
import Vexel, { configureFramework, HAS_COARSE_POINTER, render } from '../../../src/framework';
import type { TranslateFunction } from '../../../src/shared/translateFunction';
import type { KitSection } from './section';
import './kit.scss';

// ?section=Buttons&theme=dark&dir=rtl&overlay=Confirm
const query = new URLSearchParams(window.location.search);
const isRtl = query.get('dir') === 'rtl';
const theme = query.get('theme') === 'dark' ? 'dark' : 'light';

const modules = import.meta.glob<{ default: KitSection }>('./sections/*.tsx', { eager: true });
const sections = Object.values(modules)
  .map((module) => module.default)
  .filter(({ title }) => !query.has('section') || title === query.get('section'));

const translate: TranslateFunction = Object.assign((key: string) => key.split('.').pop()!, { isRtl });
configureFramework({ getTranslateFunction: () => translate });

document.body.classList.add(HAS_COARSE_POINTER ? 'is-touch-env' : 'is-pointer-env');
switchTheme(theme, false);

const Section = ({ title, examples = {}, overlays = {} }: KitSection) => {
  const Overlay = overlays[query.get('overlay') ?? ''];

  return (
    <section>
      <h2>{title}</h2>
      {Object.entries(examples).map(([name, Example]) => (
        <figure>
          <figcaption>{name}</figcaption>
          <Example />
        </figure>
      ))}
      <nav>
        {Object.keys(overlays).map((name) => (
          <a href={makeLink({ section: title, overlay: name })} data-overlay={name}>
            {name}
          </a>
        ))}
      </nav>
      {Overlay && <Overlay />}
    </section>
  );
};

const Kit = () => (
  <main className="Kit" dir={isRtl ? 'rtl' : 'ltr'}>
    <nav>
      <a href={makeLink({ theme: theme === 'dark' ? 'light' : 'dark' })}>Other theme</a>
      <a href={makeLink({ dir: isRtl ? 'ltr' : 'rtl' })}>Other direction</a>
    </nav>
    {sections.map((section) => (
      <Section {...section} />
    ))}
  </main>
);

function makeLink(changes: Record<string, string>) {
  return `?${new URLSearchParams({ ...Object.fromEntries(query), ...changes })}`;
}

render(<Kit />, document.getElementById('root')!);
