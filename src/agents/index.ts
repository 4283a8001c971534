export { registerChat } from './chat.endpoints';
