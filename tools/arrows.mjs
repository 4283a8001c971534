// A lint rule for the direction of imports: each file is resolved, then asked of one table.
import { existsSync, statSync } from 'node:fs';
import { dirname, relative, resolve, sep } from 'node:path';

const root = resolve(import.meta.dirname, '..');

/** What each room of the client may use; a feature is any folder of src that isn't named here. */
const MAY_USE = {
  records: [],
  kit: [],
  core: ['records', 'kit'],
  phone: ['records', 'core', 'kit'],
  desktop: ['records', 'core', 'kit'],
  feature: ['records', 'core', 'kit', 'phone', 'desktop', 'index'],
  shell: ['records', 'core', 'kit', 'phone', 'desktop', 'index'],
};
const REASONS = {
  records: 'Records stand below everything else.',
  kit: 'The kit knows nothing of this product.',
  core: 'The core stands below all features.',
  phone: 'The bridge to the device stands below all features.',
  desktop: 'The bridge to the window stands below all features.',
  feature: 'Features know nothing of the shell, and meet each other at their index.',
  shell: 'What a feature offers to others stands in its index; lazy routes lead to its pages.',
};

function fileOf(path) {
  return [path, `${path}.ts`, `${path}/index.ts`].find((file) => existsSync(file) && statSync(file).isFile());
}

function check(context, node) {
  const target = node.source?.value;
  if (typeof target !== 'string' || !target.startsWith('.')) return;
  const file = fileOf(resolve(dirname(context.filename), target));
  if (!file) return;
  const [top, from] = relative(root, context.filename).split(sep);
  const [aim, to, ...rest] = relative(root, file).split(sep);
  if (
    top !== 'src' ||
    aim !== 'src' ||
    from === to ||
    !rest.length ||
    !context.filename.includes(`${from}${sep}`)
  )
    return;
  const room = from in MAY_USE ? from : 'feature';
  // Besides its index, a feature offers its route table, which holds nothing but lazy imports.
  const offered = /^(index|[\w-]+\.routes)\.ts$/.test(rest.join('/'));
  const kind = to in MAY_USE ? to : offered ? 'index' : 'inner';
  if (from === 'testing' || MAY_USE[room].includes(kind)) return;
  context.report({ node, message: REASONS[room] });
}

export const arrows = {
  meta: { type: 'problem' },
  create: (context) => ({
    ImportDeclaration: (node) => check(context, node),
    ExportNamedDeclaration: (node) => check(context, node),
    ExportAllDeclaration: (node) => check(context, node),
  }),
};
