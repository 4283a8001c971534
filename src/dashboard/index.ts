export { CryptoService } from './crypto.service';
export type * from './dashboard.record';
