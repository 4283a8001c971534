export * from './client';
export * from './definitions';
