// Few larger scripts instead of some hundred small ones. The build cuts what several pages share into a script for
// each set of pages, and browsers would fetch them row by row. Here they are put together by what is needed at once,
// and the server learns which ones to name in each page.
import { readFile, rm, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { rolldown } from 'rolldown';

const FRAME = 'src/shell/application.routes.ts';
/** Where the first part of an address leads to a module. */
const ROUTES = [FRAME, 'src/shell/app.routes.ts', 'src/site/site.routes.ts'];
const ROUTE = /(?:(?:path: |feature\()'([\w-]+)',[^{}]*?|'?([\w-]+)'?: \(\) =>\s*)import\('([^']+)'\)/g;
/** What is needed at once, but loads by itself: with the frame, and on one page. */
const WITH_FRAME = ['src/shell/countries/countries.ts'];
const AT_ONCE = {
  dashboard: [
    'src/dashboard/desktop/lower-columns.component.ts',
    'src/dashboard/desktop/candle-chart.component.ts',
  ],
};
/** Bytes up to which a script that several areas share may come along to the others. */
const SMALL = 20_000;

/** Browsers then compile a script while it arrives, beside the page, and not function by function while that is drawn. */
const COMPILE_AT_ONCE = '//# allFunctionsCalledOnLoad\n';

/** @param {string} dist the folder of the whole build, with the account that it gives of itself */
export async function packScripts(dist) {
  const [browser, server] = [join(dist, 'browser'), join(dist, 'server')];
  const { outputs } = JSON.parse(await readFile(join(dist, 'browser-stats.json'), 'utf8'));
  const scripts = new Graph(outputs);
  const [areas, ...others] = await Promise.all(ROUTES.map((routes) => scripts.pages(routes)));
  const publicPages = new Map(others.flatMap((pages) => [...pages]));
  const pages = new Map([...publicPages, ...areas]);
  const atOnce = [...pages.values()].reduce((all, files) => all.union(files), scripts.initial);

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
        load: async (file) => withLateErrors(await readFile(join(browser, file), 'utf8')),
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
        { name: groupsOf(scripts, areas, publicPages), debugName: 'shared' },
      ],
    },
  });
  await bundle.close();

  const packed = new Map(output.flatMap(({ fileName, moduleIds }) => moduleIds.map((id) => [id, fileName])));
  await Promise.all(
    [...packed.keys()].filter((file) => outputs[file]).map((file) => rm(join(browser, file))),
  );
  await Promise.all(
    output.map(({ fileName, moduleIds, code }) => {
      const isFirst = moduleIds.some((id) => atOnce.has(id));
      return writeFile(join(browser, fileName), isFirst ? COMPILE_AT_ONCE + code : code);
    }),
  );

  const main = packed.get(scripts.main);
  const importsOf = new Map(output.map(({ fileName, imports }) => [fileName, imports]));
  const named = (files) => {
    const chunks = [...files].map((file) => packed.get(file) ?? file);
    const all = new Set(chunks.flatMap((file) => [file, ...(importsOf.get(file) ?? [])]));
    return [...all].filter((file) => file !== main);
  };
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
        if (files) return { ...route, preload: named(files) };
        if (route.redirectTo || route.route === '/') return route; // which lead elsewhere
        throw new Error(`No import for ${route.route} was found in ${ROUTES.join(', ')}`);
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

  /** What these sources need besides the first download. */
  needs(...sources) {
    const all = new Set();
    for (const source of sources) this.closure(this.of(source), all);
    return all.difference(this.initial);
  }

  /** The scripts of each page that a file of routes leads to. */
  async pages(routes) {
    const found = (await readFile(routes, 'utf8')).matchAll(ROUTE);
    return new Map(
      [...found].map(([, path, name = path, module]) => {
        const source = `${join(dirname(routes), module)}.ts`;
        return [
          name,
          this.needs(...(routes === FRAME ? [FRAME, ...WITH_FRAME] : []), source, ...(AT_ONCE[name] ?? [])),
        ];
      }),
    );
  }

  imports(file) {
    return this.outputs[file].imports
      .filter((one) => one.kind === 'import-statement' && this.outputs[one.path])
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
function groupsOf(scripts, areas, publicPages) {
  const frame = scripts.needs(FRAME);
  const uses = (pages) => (file) => [...pages.values()].filter((files) => files.has(file)).length;
  const [areaUses, publicUses] = [uses(areas), uses(publicPages)];

  const groups = new Map();
  for (const file of scripts.files) {
    // What most public pages need comes to all of them; the rest of the frame is no burden of theirs.
    const isCommon = publicUses(file) > publicPages.size / 2;
    if (frame.has(file)) groups.set(file, isCommon ? 'common' : publicUses(file) ? 'forms' : 'frame');
    else if (isCommon && !scripts.initial.has(file)) groups.set(file, 'site');
  }
  // Small things that several pages share; a group takes only what needs nothing outside, as all of it is loaded.
  for (const [name, isMeant] of [
    ['fields', (file) => areaUses(file) && publicUses(file)],
    ['views', (file) => areaUses(file) > 1],
  ]) {
    let members = scripts.files.filter(
      (file) =>
        !groups.has(file) &&
        !scripts.initial.has(file) &&
        isMeant(file) &&
        scripts.outputs[file].bytes < SMALL,
    );
    for (let before = Infinity; members.length < before;) {
      before = members.length;
      const known = new Set([...scripts.initial, ...groups.keys(), ...members]);
      members = members.filter((file) => scripts.imports(file).every((one) => known.has(one)));
    }
    for (const file of members) groups.set(file, name);
  }
  for (const [path, files] of areas)
    for (const file of files) if (!groups.has(file) && areaUses(file) === 1) groups.set(file, path);
  return (file) => groups.get(file) ?? null;
}

/**
 * Angular makes two errors while its script starts. Where somebody watches, as developer tools and browser tests do, each
 * would have its place looked up by reading the whole script once more; so they are made when they are asked for.
 */
function withLateErrors(code) {
  return code.replace(
    /static (IDLE|LOADING)=new (\w+)\((["'`])\1\3\)/g,
    'static get $1(){return this.its$1??=new $2("$1")}',
  );
}

async function change(file, edit) {
  await writeFile(file, edit(await readFile(file, 'utf8')));
}
