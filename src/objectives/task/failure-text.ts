/**
 * Finds one text to show for a failure of unknown shape, trying one source after the other down to
 * the caller's own words.
 */
interface Failure {
  message?: string;
  status?: number;
  statusText?: string;
  error?: { message?: string; data?: { message?: string }; errors?: ({ message?: string } | string)[] };
}

/** What a failure says of itself, wherever it says it. */
export function extractErrorMessage(failure: unknown, otherwise: string): string {
  // null and undefined can't be destructured, hence the empty object.
  const { error, message, status, statusText } = (failure ?? {}) as Failure;
  const invalid = error?.errors
    ?.map((entry) => (typeof entry === 'string' ? entry : entry.message))
    .join(', ');
  // An empty text counts as none here, so a message of '' gives way to the next source.
  return (
    error?.message ||
    message ||
    error?.data?.message ||
    (invalid && `Validation errors: ${invalid}`) ||
    (status && statusText && `${status}: ${statusText}`) ||
    (typeof failure === 'string' && failure) ||
    otherwise
  );
}
