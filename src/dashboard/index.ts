export { CryptoService } from './crypto.service';
export { NewsListComponent } from './lists/news-list.component';
export type * from './dashboard.record';
