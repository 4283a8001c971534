// Pictures of pages of a running system, to be looked at:
//   node tools/screenshots.mjs /strategies /sign-in --as demo --widths 390,1024,1440 --schemes dark,light --out /tmp/shots
import { mkdirSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { launchBrowser, signIn } from './browser.mjs';

const { positionals: paths, values } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string', default: 'demo' }, // "nobody" for a visitor
    widths: { type: 'string', default: '390,1024,1440' },
    schemes: { type: 'string', default: 'dark,light' },
    site: { type: 'string', default: `http://localhost:${process.env.PORT ?? 4200}` },
    wait: { type: 'string', default: '1200' },
    out: { type: 'string', default: '/tmp/shots' },
    full: { type: 'boolean', default: false },
  },
});

mkdirSync(values.out, { recursive: true });
const browser = await launchBrowser();
// Each scheme gets a fresh context and signs in anew, then goes through all paths in all widths.
for (const scheme of values.schemes.split(',')) {
  const context = await browser.newContext({ baseURL: values.site });
  if (values.as !== 'nobody') await signIn(context, `${values.as}@zentaro.local`);
  const page = await context.newPage();
  // Errors of the page are printed between the file names, so a picture that looks wrong can be
  // matched with its cause.
  page.on('console', (message) => {
    if (message.type() === 'error') console.log(`${page.url()} says: ${message.text()}`);
  });
  page.on('pageerror', (error) => console.log(`${page.url()} failed: ${error.message}`));
  for (const path of paths) {
    for (const width of values.widths.split(',').map(Number)) {
      // Widths below 600 get the height of a phone, the others that of a desktop window; with
      // `--full` the picture reaches beyond it.
      await page.setViewportSize({ width, height: width < 600 ? 844 : 900 });
      await page.goto(path);
      await page.waitForTimeout(Number(values.wait));
      // Has to follow every `goto`, since loading a page brings a new body without these classes.
      await page.evaluate((name) => {
        document.body.classList.remove('dark', 'light');
        document.body.classList.add(name);
      }, scheme);
      await page.waitForTimeout(200);
      // Runs of other characters become one hyphen and a leading one goes: `/strategies` at 390
      // gives `strategies-390-dark.png`. Nothing is left of `/`, which is therefore called
      // `start`.
      const file = `${values.out}/${path.replace(/\W+/g, '-').replace(/^-/, '') || 'start'}-${width}-${scheme}.png`;
      await page.screenshot({ path: file, fullPage: values.full });
      console.log(file);
    }
  }
  await context.close();
}
await browser.close();
