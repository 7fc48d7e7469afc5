export * from './groupCalls';
export * from './phoneCallKey';
export * from './phoneCalls';
