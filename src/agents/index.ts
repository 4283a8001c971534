export type * from './agent.record';
export type * from './trigger.record';
export { registerChat } from './chat.endpoints';
