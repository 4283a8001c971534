export { KnowledgeListComponent } from './knowledge/knowledge-list.component';
