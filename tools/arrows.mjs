// A lint rule for the direction of imports: each file is resolved, then asked of one table.
import { existsSync, readFileSync, statSync } from 'node:fs';
import { dirname, relative, resolve, sep } from 'node:path';

const root = resolve(import.meta.dirname, '..');

/** What each room of the client may use; a feature is any folder of src that isn't named here. */
const CLIENT = {
  records: [],
  kit: [],
  core: ['records', 'kit'],
  phone: ['records', 'core', 'kit'],
  desktop: ['records', 'core', 'kit'],
  feature: ['records', 'core', 'kit', 'phone', 'desktop', 'index'],
  shell: ['records', 'core', 'kit', 'phone', 'desktop', 'index'],
};
/** What each room of the back end may use; an area is any folder that isn't named here. */
const BACK_END = {
  core: ['records'],
  world: ['records', 'core'],
  language: ['records', 'core', 'world'],
  area: ['records', 'core', 'world', 'language', 'earlier'],
};
const REASONS = {
  records: 'Records stand below everything else.',
  kit: 'The kit knows nothing of this product.',
  core: 'The core stands below everything that is built on it.',
  phone: 'The bridge to the device stands below all features.',
  desktop: 'The bridge to the window stands below all features.',
  feature: 'Features know nothing of the shell, and meet each other at their index.',
  shell: 'What a feature offers to others stands in its index; lazy routes lead to its pages.',
  world: 'The simulated world knows no area.',
  language: 'What reads texts knows no area.',
  area: "An area uses the main files of those above it in backend/areas.ts, and everybody's records.",
};

/** The back end's areas in the order in which they start. */
const AREAS = /= \[([^\]]+)\]/.exec(readFileSync(resolve(root, 'backend/areas.ts'), 'utf8'))[1].match(/\w+/g);

function fileOf(path) {
  return [path, `${path}.ts`, `${path}/index.ts`].find((file) => existsSync(file) && statSync(file).isFile());
}

function check(context, node) {
  const target = node.source?.value;
  if (typeof target !== 'string' || !target.startsWith('.')) return;
  const file = fileOf(resolve(dirname(context.filename), target));
  if (!file) return;
  const [top, from, inner] = relative(root, context.filename).split(sep);
  const [aim, to, ...rest] = relative(root, file).split(sep);
  // Files that stand beside the rooms belong to all of them.
  if (!inner || !rest.length || from === 'testing' || (top === aim && from === to)) return;
  const table = top === 'src' ? CLIENT : BACK_END;
  const room = from in table ? from : top === 'src' ? 'feature' : 'area';
  if (!table[room].includes(kindOf(top, from, aim, to, rest.join('/')))) {
    context.report({ node, message: REASONS[room] });
  }
}

/** What the imported file is to the one that imports it. */
function kindOf(top, from, aim, to, file) {
  if (to === 'records' || (top === aim && to in (top === 'src' ? CLIENT : BACK_END))) return to;
  if (top !== aim) return 'elsewhere';
  // Besides its index, a feature offers its route table, which holds nothing but lazy imports.
  if (top === 'src') return /^(index|[\w-]+\.routes)\.ts$/.test(file) ? 'index' : 'inner';
  return file === `${to}.ts` && AREAS.indexOf(to) < AREAS.indexOf(from) ? 'earlier' : 'inner';
}

export const arrows = {
  meta: { type: 'problem' },
  create: (context) => ({
    ImportDeclaration: (node) => check(context, node),
    ExportNamedDeclaration: (node) => check(context, node),
    ExportAllDeclaration: (node) => check(context, node),
  }),
};
