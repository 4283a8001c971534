export interface FaqCategory {
  id: string;
  slug: string;
  title: string;
}

export interface Faq {
  id: string;
  categoryId: string;
  question: string;
  /** Markup: paragraphs parted by double line breaks, and bold terms. */
  answer: string;
}

export interface GuideCategory {
  id: string;
  slug: string;
  title: string;
}

export interface Guide {
  id: string;
  categoryId: string;
  slug: string;
  title: string;
  subtitle: string;
  /** Markup: headings, paragraphs, lists and quotations. */
  content: string;
}
