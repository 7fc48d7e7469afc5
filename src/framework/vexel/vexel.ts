import { createElement, Fragment } from './elements';

/** JSX is compiled to calls of these functions. */
const Vexel = { createElement, Fragment };

export default Vexel;
