export interface AcademyCategory {
  id: string;
  title: string;
  /** The key by which a course names its category. */
  slug: string;
}

export interface CourseStep {
  /** From 0. */
  order: number;
  title: string;
  subtitle: string;
  /** Markup; its only attributes are classes. */
  content: string;
}

export interface Course {
  id: string;
  title: string;
  slug: string;
  description: string;
  /** The slug of its category. */
  category: string;
  /** In minutes. */
  duration: number;
  totalSteps: number;
  updatedAt: string;
  featured: boolean;
  progress: {
    /** Where the course opens, from 0. */
    currentStep: number;
    /** How many times the user has come to its end. */
    completed: number;
  };
  /** Left out where courses are listed. */
  steps?: CourseStep[];
}
