export interface AdvisorFigures {
  summary?: string;
  content?: string;
  output?: string;
  message?: string;
  num_sources?: number;
  /** In US dollars. */
  research_costs?: number;
  duration_seconds?: number;
  num_images?: number;
}

/** A question to the advisor, on which the service works by itself. */
export interface Advisor {
  _id: string;
  query: string;
  /** "running", then "succeeded", "failed" or "canceled"; others may come. */
  status: string;
  createdAt?: string;
  /** The same, by the name that research engines give it. */
  created_at?: string;
  updatedAt?: string;
  results?: string | AdvisorFigures;
}

export interface AdvisorPayload {
  /** A log, a report in markdown, or a list of addresses of pictures as JSON. */
  output?: string;
  /** Addresses of pictures. */
  metadata?: unknown;
}

export interface AdvisorMessage {
  _id: string;
  advisorId: string;
  /** In markdown. */
  message: string;
  type?: string;
  data?: AdvisorPayload | string;
  /** A number counts seconds. */
  createdAt?: number | string | Date;
}
