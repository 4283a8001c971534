/** One message of a user's inbox. */
export interface InboxMessage {
  _id: string;
  /** Markup, as is the description. */
  title: string;
  description?: string;
  read: boolean;
  time: string;
  /** A path of the application, or an address elsewhere. */
  link?: string;
  /** Whether the link leads to a page of the client. */
  useRouter?: boolean;
  /** Such as `heroicons_outline:bell`. Those with "check", "exclamation" and "x-circle" are coloured. */
  icon?: string;
  image?: string;
}
