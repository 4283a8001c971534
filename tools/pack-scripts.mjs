// Few larger scripts instead of some hundred small ones. The build cuts what several pages share into a script for
// each set of pages, and browsers would fetch them row by row. Here they are put together by what is needed at once,
// and the server learns which ones to name in each signed-in page.
import { readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { rolldown } from 'rolldown';

const ROUTES = 'src/shell/application.routes.ts';
const ROUTE = /path: '([\w-]+)'[^{}]*import\('\.\.\/([\w/.-]+)'\)/g;
/** What the dashboard draws at once, but loads by itself. */
const AT_ONCE = {
  dashboard: [
    'src/dashboard/desktop/lower-columns.component.ts',
    'src/dashboard/desktop/candle-chart.component.ts',
  ],
};
/** So many public pages share what all of them may load. */
const WIDELY = 4;
/** Bytes up to which a script that several areas share may come along to the others. */
const SMALL = 20_000;

/** @param {string} dist the folder of the whole build, with the account that it gives of itself */
export async function packScripts(dist) {
  const [browser, server] = [join(dist, 'browser'), join(dist, 'server')];
  const { outputs } = JSON.parse(await readFile(join(dist, 'browser-stats.json'), 'utf8'));
  const scripts = new Graph(outputs);
  const routes = [...(await readFile(ROUTES, 'utf8')).matchAll(ROUTE)];
  const pages = new Map(
    routes.map(([, path, module]) => {
      const entries = [ROUTES, `src/${module}.ts`, ...(AT_ONCE[path] ?? [])];
      return [path, scripts.needs(...entries.map((entry) => scripts.of(entry)))];
    }),
  );

  const bundle = await rolldown({
    input: scripts.main,
    preserveEntrySignatures: 'allow-extension',
    plugins: [
      {
        name: 'built-scripts',
        resolveId: (source) => {
          const file = source.replace(/^\.\//, '');
          return outputs[file] ? file : { id: source, external: true };
        },
        load: (file) => readFile(join(browser, file), 'utf8'),
      },
    ],
  });
  const { output } = await bundle.generate({
    minify: { mangle: false, compress: false },
    entryFileNames: 'main-[hash].js',
    chunkFileNames: 'chunk-[hash].js',
    codeSplitting: {
      includeDependenciesRecursively: false,
      groups: [
        { name: 'main', tags: ['$initial'], priority: 1 },
        { name: groupsOf(scripts, pages), debugName: 'shared' },
      ],
    },
  });
  await bundle.close();

  const packed = new Map(output.flatMap(({ fileName, moduleIds }) => moduleIds.map((id) => [id, fileName])));
  await Promise.all(
    [...packed.keys()].filter((file) => outputs[file]).map((file) => rm(join(browser, file))),
  );
  await Promise.all(output.map(({ fileName, code }) => writeFile(join(browser, fileName), code)));

  const named = (files) => [...new Set([...files].map((file) => packed.get(file) ?? file))];
  const main = packed.get(scripts.main);
  for (const file of [
    'index.server.html',
    'assets-chunks/index.server.html.mjs',
    'assets-chunks/index.csr.html.mjs',
  ])
    await change(join(server, file), (text) => text.replaceAll(scripts.main, main));
  await change(join(browser, 'index.csr.html'), (text) => text.replaceAll(scripts.main, main));
  await change(join(server, 'angular-app-manifest.mjs'), (text) =>
    text.replace(/(?<=\n {2}routes: )\[[^]*?\n\](?=,\n)/, (list) => {
      const changed = JSON.parse(list).map((route) => {
        const files = pages.get(route.route.split('/')[1]) ?? route.preload;
        return files ? { ...route, preload: named(files).filter((file) => file !== main) } : route;
      });
      return JSON.stringify(changed, null, 2);
    }),
  );
}

/** Which script needs which others before it can run. */
class Graph {
  constructor(outputs) {
    this.outputs = outputs;
    this.files = Object.keys(outputs).filter((file) => file.endsWith('.js'));
    this.main = this.files.find((file) => file.startsWith('main-'));
    this.initial = this.closure(this.main);
  }

  of(entry) {
    const file = this.files.find((one) => this.outputs[one].entryPoint === entry);
    if (!file) throw new Error(`The build has no script for ${entry}`);
    return file;
  }

  needs(...files) {
    const all = new Set();
    for (const file of files) this.closure(file, all);
    return all.difference(this.initial);
  }

  imports(file, kind = 'import-statement') {
    return this.outputs[file].imports
      .filter((one) => one.kind === kind && this.outputs[one.path])
      .map(({ path }) => path);
  }

  closure(file, found = new Set()) {
    if (found.has(file)) return found;
    found.add(file);
    for (const one of this.imports(file)) this.closure(one, found);
    return found;
  }
}

/** Names the group of each script; those without one stay by themselves. No group may need one that needs it. */
function groupsOf(scripts, pages) {
  const frame = scripts.needs(scripts.of(ROUTES));
  const publicPages = scripts
    .imports(scripts.main, 'dynamic-import')
    .filter((file) => file !== scripts.of(ROUTES));
  const uses = (sets) => (file) => sets.filter((set) => set.has(file)).length;
  const publicUses = uses(publicPages.map((file) => scripts.needs(file)));
  const areaUses = uses([...pages.values()]);

  const groups = new Map();
  for (const file of frame) groups.set(file, publicUses(file) >= WIDELY ? 'common' : 'frame');
  // Whoever loads this group needs all that it needs.
  let views = scripts.files.filter(
    (file) => !frame.has(file) && areaUses(file) > 1 && scripts.outputs[file].bytes < SMALL,
  );
  for (let before = Infinity; views.length < before;) {
    before = views.length;
    const known = new Set([...scripts.initial, ...frame, ...views]);
    views = views.filter((file) => scripts.imports(file).every((one) => known.has(one)));
  }
  for (const file of views) groups.set(file, 'views');
  for (const [path, files] of pages)
    for (const file of files) if (!groups.has(file) && areaUses(file) === 1) groups.set(file, path);
  return (file) => groups.get(file) ?? null;
}

async function change(file, edit) {
  await writeFile(file, edit(await readFile(file, 'utf8')));
}
