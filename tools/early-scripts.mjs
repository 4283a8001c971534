// The scripts that run before anything is drawn. They can't be files of their own, so they are put into the pages.
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { rolldown } from 'rolldown';

const FOLDER = 'src/shell/first-view';
/** What the build has made of `src/index.html`, as files and as modules that hold the same text. */
const PAGES = [
  'browser/index.csr.html',
  'server/index.server.html',
  'server/assets-chunks/index.csr.html.mjs',
  'server/assets-chunks/index.server.html.mjs',
];

/** @param {string} dist the folder of the whole build */
export async function writeEarlyScripts(dist) {
  // The server puts this one into the outlines that it draws.
  await writeFile(join(dist, 'server/early.js'), await bundle('early.ts'));

  const look = `<script>${await bundle('look.ts')}</script>`;
  for (const page of PAGES) {
    const file = join(dist, page);
    const text = await readFile(file, 'utf8');
    const script = page.endsWith('.mjs') ? look.replace(/[\\`$]/g, '\\$&') : look;
    await writeFile(
      file,
      text.replace('<div id="splash">', (splash) => script + splash),
    );
  }
}

/** Only what a script really uses of its imports comes along. */
async function bundle(name) {
  const input = join(FOLDER, name);
  const build = await rolldown({
    input,
    treeshake: { moduleSideEffects: (id) => id.endsWith(input), manualPureFunctions: ['isDevMode'] },
  });
  const { output } = await build.generate({ format: 'iife', minify: true });
  await build.close();
  return output[0].code.trim();
}
