import type { AppUpdate } from '../../../../shared/types';
import type { Entities, IncomingUpdate } from '../types';

type UpdateNamed<Name> = Extract<IncomingUpdate, { className: Name }>;

/** The updates for the page, in this order. */
type Converted = AppUpdate | (AppUpdate | undefined)[] | undefined;

/** For each class of the server's updates, the function that converts it. */
export type Converters = {
  [Name in IncomingUpdate['className']]?: (update: UpdateNamed<Name>, entities?: Entities) => Converted;
};
