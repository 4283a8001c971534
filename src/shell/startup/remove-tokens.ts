const TOKEN = /\b((?:access_)?token=)[^&#\s"']+/g;

/**
 * Takes the tokens out of a report, in place. Addresses stand in many of its corners (the page, what led to
 * the error, requests, the names of traces), and the links in mails open accounts.
 */
export function removeTokens<T extends object>(report: T): T {
  for (const [key, value] of Object.entries(report)) {
    if (key === 'sdkProcessingMetadata') continue; // stays here, and leads in circles
    if (typeof value === 'string') (report as Record<string, unknown>)[key] = value.replace(TOKEN, '$1…');
    else if (typeof value === 'object' && value !== null) removeTokens(value);
  }
  return report;
}
