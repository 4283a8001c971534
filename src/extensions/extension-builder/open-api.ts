/*
 * Turns OpenAPI documents into text, checks text that is to become one, and supplies a sample. The
 * functions are pure and share no state: what written produces from an object is what
 * findSpecErrors can parse again.
 */
import { LONGEST_DOCUMENT } from '../../records/extension';
import type { Extension } from '../../records/extension';

/**
 * A missing document becomes '{}', so the field shows valid JSON to start from.
 */
export function written(document: unknown): string {
  return JSON.stringify(document ?? {}, null, 2);
}

/** What keeps a text from being a document that can be kept and worked with; nothing when it is one. */
export function findSpecErrors(text: string): string[] {
  let document: Record<string, unknown> | null;
  try {
    document = JSON.parse(text);
  } catch {
    document = null;
  }
  // The text 'null' parses without an error, yet it ends here too, since nothing can be read from
  // it.
  if (document === null) return ['Invalid JSON format'];

  const { openapi, info, paths } = document;
  const errors: string[] = [];
  // Takes '3.0.3' and turns away '3.1.0', as well as a bare number 3.0. The checks go on after a
  // failure: '{}' yields three messages, for the version, the info and the paths.
  if (typeof openapi !== 'string' || !openapi.startsWith('3.0')) errors.push('OpenAPI version must be 3.0.x');
  if (info) {
    const { title, version } = info as Record<string, unknown>;
    if (!title) errors.push('Info title is required');
    if (!version) errors.push('Info version is required');
  } else errors.push('Info section is required');
  if (!paths) errors.push('Paths section is required');
  else if (!Object.keys(paths).length) errors.push('At least one path must be defined');
  // Measures the compact form, so indentation and line breaks in the field do not count towards
  // the limit.
  const { length } = JSON.stringify(document);
  if (length > LONGEST_DOCUMENT) {
    // Both numbers get separators, 1234567 becoming 1,234,567.
    const [is, most] = [length, LONGEST_DOCUMENT].map((count) => count.toLocaleString('en-US'));
    errors.push(`The document is too long: it has ${is} characters, and ${most} can be saved`);
  }
  return errors;
}

/** A document to begin with. */
export function sampleSpec({ name, version, description }: Extension): object {
  // Wraps a schema as the JSON content of a request or a response.
  const json = (schema: object) => ({ 'application/json': { schema } });
  return {
    openapi: '3.0.0',
    info: {
      title: name || 'Custom Extension API',
      version: version || '1.0.0',
      description: description || 'Custom extension API specification',
    },
    paths: {
      '/execute': {
        post: {
          summary: 'Execute custom action',
          requestBody: {
            required: true,
            content: json({
              type: 'object',
              properties: {
                action: { type: 'string', description: 'Action to execute' },
                parameters: { type: 'object', description: 'Action parameters' },
              },
              required: ['action'],
            }),
          },
          responses: {
            200: {
              description: 'Action executed successfully',
              content: json({
                type: 'object',
                properties: {
                  success: { type: 'boolean' },
                  result: { type: 'object' },
                  message: { type: 'string' },
                },
              }),
            },
            400: { description: 'Bad request' },
            500: { description: 'Internal server error' },
          },
        },
      },
    },
  };
}
