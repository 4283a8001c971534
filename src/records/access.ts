/** One sign-in of a user, kept for 30 days. */
export interface AccessRecord {
  _id: string;
  userId: string;
  createdAt: string;
  ip?: string;
  /** How the user signed in, such as "local" or "google". */
  strategy: string;
}
