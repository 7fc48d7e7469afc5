/*
 * Shows a page of component examples, chosen by the query of its address. Texts, people and theme
 * are set up first, then the whole page is rendered once. Nothing here keeps state: links for
 * another theme, direction or overlay load the page again with a changed query.
 */
import '../../../src/styles/index.scss';
import { applyPeerColors } from '../../../src/app/theme/peerColors';
import { switchTheme } from '../../../src/app/theme/theme';
import Vexel, { enableLayoutReadGuard, HAS_COARSE_POINTER, queueMutateTask, render } from '../../../src/framework';
import { setUpTexts } from '../../texts';
import { setUpPeople } from './people';
import type { KitSection } from './section';
import { sections } from './sections';
import '../../../src/components/main/bundles';
import './kit.scss';

// ?section=Buttons&theme=dark&dir=rtl&overlay=Confirm
const query = new URLSearchParams(window.location.search);
const isRtl = query.get('dir') === 'rtl';
const theme = query.get('theme') === 'dark' ? 'dark' : 'light';

/**
 * Without `section`, all sections are shown. A title has to match exactly, or the page has none.
 */
const shownSections = sections.filter(({ title }) => !query.has('section') || title === query.get('section'));

// Has to finish before the rendering at the end, so that components find their texts.
await setUpTexts(isRtl);
setUpPeople(theme);
document.body.classList.add(HAS_COARSE_POINTER ? 'is-touch-env' : 'is-pointer-env');
switchTheme(theme, false);
applyPeerColors({});
// Reports components that read the layout or change the page in the wrong phase.
enableLayoutReadGuard();

const Section = ({ title, examples = {}, overlays = {} }: KitSection) => {
  // The name is looked up in each shown section, so sections without such an overlay open nothing.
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
    {shownSections.map((section) => (
      <Section {...section} />
    ))}
  </main>
);

/**
 * Keeps the current query and replaces only what changes: with '?theme=dark', `{ dir: 'rtl' }`
 * gives '?theme=dark&dir=rtl'.
 */
function makeLink(changes: Record<string, string>) {
  return `${window.location.pathname}?${new URLSearchParams({ ...Object.fromEntries(query), ...changes })}`;
}

// Rendering changes the page, so it waits for the phase meant for changes.
queueMutateTask(() => render(<Kit />, document.getElementById('root')!));
