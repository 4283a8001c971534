// Makes the icon sprites in src/assets/icons and the logos from their sources: node tools/make-icons.mjs
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';

/** Names that heroicons gave up in version 2 and screens still use. */
const OLDER_NAMES = {
  'arrow-circle-down': 'arrow-down-circle',
  'arrow-circle-up': 'arrow-up-circle',
  'arrow-narrow-down': 'arrow-long-down',
  'arrow-narrow-up': 'arrow-long-up',
  'chart-line': 'presentation-chart-line',
  exclamation: 'exclamation-triangle',
  'external-link': 'arrow-top-right-on-square',
  'eye-off': 'eye-slash',
  'folder-add': 'folder-plus',
  'lightning-bolt': 'bolt',
  'mail-open': 'envelope-open',
  search: 'magnifying-glass',
};

/** The Material sets hold thousands of icons; only these are drawn from them. */
const MATERIAL = [
  'check_circle',
  'close',
  'delete',
  'done',
  'error',
  'help',
  'info',
  'person',
  'play_circle',
  'radio_button_unchecked',
  'rate_review',
  'refresh',
  'restart_alt',
  'search',
  'warning',
];

/**
 * Joins the SVG files of a folder into one sprite, in which each icon has its file name as id.
 * Without names, the whole folder is taken.
 */
function sprite(file, folder, { names, olderNames = {} } = {}) {
  const shapes = new Map();
  for (const entry of readdirSync(folder)) {
    const name = entry.replace('.svg', '');
    if (!names || names.includes(name)) shapes.set(name, clean(readFileSync(`${folder}/${entry}`, 'utf8')));
  }
  for (const [older, name] of Object.entries(olderNames)) {
    // An older name gets a copy of the shape under its own id, unless the set still has an icon of
    // that name. The new name must exist in the folder, or the missing shape makes the next step
    // fail.
    if (!shapes.has(older)) shapes.set(older, shapes.get(name));
  }
  // Only the first "<svg" is replaced, which is the icon's root. clean() leaves it there without
  // class or size.
  const icons = [...shapes].map(([name, shape]) => shape.replace('<svg', `<svg id="${name}"`));
  writeFileSync(
    `src/assets/icons/${file}.svg`,
    `<svg xmlns="http://www.w3.org/2000/svg"><defs>${icons.join('')}</defs></svg>`,
  );
}

/**
 * Takes the listed attributes from the root tag only, so that the page can set the size. The
 * callback compares the position of each match with the end of the first tag, both measured in the
 * untouched text. The width and height of an inner rect therefore stay, as the shape needs them.
 */
function clean(svg) {
  return svg
    .replace(/ (xmlns|class|width|height|aria-hidden|data-slot)="[^"]*"(?=[^>]*>)/g, (text, name, at) =>
      at < svg.indexOf('>') ? '' : text,
    )
    .replace(/\s*\n\s*/g, '');
}

mkdirSync('src/assets/icons', { recursive: true });
for (const set of ['outline', 'solid']) {
  sprite(`heroicons-${set}`, `node_modules/heroicons/24/${set}`, { olderNames: OLDER_NAMES });
}
sprite('heroicons-mini', 'node_modules/heroicons/20/solid', { olderNames: OLDER_NAMES });
sprite('feather', 'node_modules/feather-icons/dist/icons');
// The keys name the sprites, the values the folders of the package, which calls the solid style
// "filled".
for (const [set, folder] of Object.entries({ twotone: 'two-tone', outline: 'outlined', solid: 'filled' })) {
  sprite(`material-${set}`, `node_modules/@material-design-icons/svg/${folder}`, { names: MATERIAL });
}
writeFileSync(
  'src/assets/icons/iconsmind.svg',
  '<svg xmlns="http://www.w3.org/2000/svg"><defs></defs></svg>',
);

const INKS = {
  amber: '#f59e0b', brand: '#0075ca', default: '#4f46e5', indigo: '#4f46e5', purple: '#9333ea', rose: '#da1f4b',
}; // prettier-ignore
const logo = (ink) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32" fill="none" stroke="${ink}" stroke-width="4"><path d="M7 8h18L7 24h18" stroke-linejoin="bevel"/></svg>\n`;
mkdirSync('src/assets/images/logo', { recursive: true });
for (const [name, ink] of Object.entries(INKS))
  writeFileSync(`src/assets/images/logo/logo-${name}.svg`, logo(ink));
// The same picture as logo-amber.svg under a second name.
writeFileSync('src/assets/images/logo/logo-colored.svg', logo(INKS.amber));
