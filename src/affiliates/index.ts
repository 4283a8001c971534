export { AffiliatesService } from './affiliates.service';
