/*
 * Offers the loading of grammars and the highlighting of code to the page, and exports the type of
 * these methods for typed requests.
 */
import { installWorkerInterface } from '../workerInterface';
import { highlightCode, loadGrammar } from './highlightCode';

const methods = { loadGrammar, highlightCode };

export type CodeWorkerMethods = typeof methods;

installWorkerInterface(methods);
