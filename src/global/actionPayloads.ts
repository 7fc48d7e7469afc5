import type { Actions } from '../framework';

/**
 * All actions by name, with the types of their payloads. Each module of actions adds its own next
 * to its handlers: `declare module '…/global/actionPayloads' { interface ActionPayloads { … } }`.
 */
// biome-ignore lint/suspicious/noEmptyInterface: the modules of actions fill it
export interface ActionPayloads {}

export type AppActions = Actions<ActionPayloads>;

/** The payload of `requestMasterAndCallAction` is an action call itself, which would make the type endless. */
type CallableName = Exclude<keyof ActionPayloads, 'requestMasterAndCallAction'>;

/** An action and its payload as data, to be dispatched later. */
export type ActionCall = {
  [Name in CallableName]: undefined extends ActionPayloads[Name]
    ? { action: Name; payload?: ActionPayloads[Name] }
    : { action: Name; payload: ActionPayloads[Name] };
}[CallableName];
