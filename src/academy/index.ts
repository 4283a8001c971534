export { AcademyMockApi } from './academy.endpoints';
