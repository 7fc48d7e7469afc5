import type { AppUpdate } from '../../../../shared/types';
import type { Entities, IncomingUpdate } from '../types';

type UpdateNamed<Name> = Extract<IncomingUpdate, { className: Name }>;

/** What the page is told, in this order. */
type Converted = AppUpdate | (AppUpdate | undefined)[] | undefined;

/** By class name: what becomes of each kind of update. */
export type Converters = {
  [Name in IncomingUpdate['className']]?: (update: UpdateNamed<Name>, entities?: Entities) => Converted;
};
