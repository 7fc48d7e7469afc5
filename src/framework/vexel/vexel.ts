import { createElement, Fragment } from './elements';

/** What JSX compiles to. */
const Vexel = { createElement, Fragment };

export default Vexel;
