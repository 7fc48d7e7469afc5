export type { ChartFigures, ChartOptions } from './options';
