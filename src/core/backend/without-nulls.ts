/** What people write as documents of their own: a null there has its meaning. */
const DOCUMENTS = new Set(['openApiSpec']);

/**
 * Takes the nulls out of an answer: what the service has no value for is missing here, whichever way it says so, and
 * what stands in for a missing value does so for a null. Lists keep theirs, since each place in them counts.
 */
export function withoutNulls<T>(answer: T): T {
  if (Array.isArray(answer)) answer.forEach(withoutNulls);
  else if (answer && typeof answer === 'object') {
    const fields = answer as Record<string, unknown>;
    for (const field of Object.keys(fields)) {
      if (fields[field] === null) delete fields[field];
      else if (!DOCUMENTS.has(field)) withoutNulls(fields[field]);
    }
  }
  return answer;
}
