/*
 * Holds the categories and courses that the in-app endpoints serve. A course refers to its
 * category by slug, and its steps are kept apart in a module of their own.
 */
import type { AcademyCategory, Course } from './records';

/**
 * The slug is a key and says nothing about the title: "android" belongs to Basics. It also picks
 * the colour of the badge, so a new slug needs an entry there as well. The order here doesn't
 * matter, as the categories are sorted by title when served.
 */
export const categories: AcademyCategory[] = [
  { id: '9a67dff7-3c38-4052-a335-0cef93438ff6', title: 'Trading', slug: 'web' },
  { id: 'a89672f5-e00d-4be4-9194-cb9d29f82165', title: 'Blockchain', slug: 'firebase' },
  { id: '02f42092-bb23-4552-9ddb-cfdcc235d48f', title: 'Freedom', slug: 'cloud' },
  { id: '5648a630-979f-4403-8c41-fc9790dea8cd', title: 'Basics', slug: 'android' },
];

/**
 * The category "android" makes this a course of Basics. totalSteps is written by hand and has to
 * equal the number of steps served with the course, 8 with orders 0 to 7. A currentStep of 1 opens
 * the second step, since counting begins at 0.
 */
export const courses: Course[] = [
  {
    id: '0c06e980-abb5-4ba7-ab65-99a228cab36b',
    title: 'Technical Indicators',
    slug: 'technical-indicators',
    description: 'Learn the basics of Algorithmic Trading and Technical Indicators',
    category: 'android',
    duration: 20,
    totalSteps: 8,
    updatedAt: 'May 08, 2023',
    featured: false,
    progress: { currentStep: 1, completed: 0 },
  },
];
