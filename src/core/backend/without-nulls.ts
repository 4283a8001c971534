/** What people write as documents of their own: a null there has its meaning. */
const DOCUMENTS = new Set(['openApiSpec']);

/**
 * Takes the nulls out of an answer: what the service has no value for is missing here, whichever way it says so, and
 * what stands in for a missing value does so for a null. Lists keep theirs, since each place in them counts.
 */
export function withoutNulls<T>(answer: T, isNews = false): T {
  if (Array.isArray(answer)) answer.forEach((entry) => withoutNulls(entry));
  else if (answer && typeof answer === 'object') {
    const fields = answer as Record<string, unknown>;
    for (const field of Object.keys(fields)) {
      if (fields[field] !== null) {
        if (!DOCUMENTS.has(field)) withoutNulls(fields[field]);
      } else if (isNews) {
        // An announced record is put over what is known of it: a null takes something away there.
        fields[field] = undefined;
      } else {
        delete fields[field];
      }
    }
  }
  return answer;
}
