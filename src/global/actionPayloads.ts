import type { Actions } from '../framework';

/**
 * Every action by name, with what its caller passes. Each module of actions adds its own beside its handlers:
 * `declare module '…/global/actionPayloads' { interface ActionPayloads { … } }`.
 */
// biome-ignore lint/suspicious/noEmptyInterface: the modules of actions fill it
export interface ActionPayloads {}

export type AppActions = Actions<ActionPayloads>;

/** This one carries another action, and one within the other would have no end. */
type CallableName = Exclude<keyof ActionPayloads, 'requestMasterAndCallAction'>;

/** An action to be dispatched later, kept as data. */
export type ActionCall = {
  [Name in CallableName]: undefined extends ActionPayloads[Name]
    ? { action: Name; payload?: ActionPayloads[Name] }
    : { action: Name; payload: ActionPayloads[Name] };
}[CallableName];
