// Draws a picture for each supported exchange. Its letters are outlines, since a picture can't use the fonts of its
// page. What reads the font is needed here only, so it stays outside the project:
//
//   mkdir /tmp/letters && cd /tmp/letters && npm init -y && npm install opentype.js @fontsource/ibm-plex-sans
//   node tools/make-exchange-pictures.mjs /tmp/letters/node_modules
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { resolve } from 'node:path';

const PICTURES = 'src/assets/images/exchanges';
const FONT = '@fontsource/ibm-plex-sans/files/ibm-plex-sans-latin-600-normal.woff';

const packages = resolve(process.argv[2]);
const opentype = createRequire(`${packages}/`)('opentype.js');
const font = opentype.parse(new Uint8Array(readFileSync(`${packages}/${FONT}`)).buffer);
const exchanges = JSON.parse(readFileSync('backend/exchanges/marketplaces.json', 'utf8'));

rmSync(PICTURES, { recursive: true, force: true });
mkdirSync(PICTURES, { recursive: true });
for (const { alias, name } of exchanges) writeFileSync(`${PICTURES}/${alias}.svg`, picture(alias, name));

/** A coloured tile with the first letters: no outside address, and nobody's trade mark. */
function picture(alias, name) {
  const known = {
    binance: '#d19a00',
    bitfinex: '#138a48',
    bitget: '#0a8f9c',
    bitmart: '#17897f',
    bitstamp: '#0e7f3c',
    bybit: '#c77700',
    coinbase: '#0052ff',
    exmo: '#2b6fd6',
    gate: '#2354e6',
    htx: '#2e6cea',
    kraken: '#5741d9',
    kucoin: '#178a6b',
    okx: '#27272a',
  };
  let hue = 0;
  for (const letter of alias) hue = (hue * 31 + letter.charCodeAt(0)) % 360;
  const words = name.split(/[^\p{L}\d]+/u).filter(Boolean);
  // A dozen names begin with the same syllable.
  const letters =
    words.length > 1
      ? words[0][0] + words[1][0]
      : name.replace(/^(B)it(?=\w{2})|^(C)oin(?=\w{2})/, '$1$2').slice(0, 2);
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40"><rect width="40" height="40" rx="10" ` +
    `fill="${known[alias] ?? `hsl(${hue},55%,38%)`}"/><path fill="#fff" d="${outlined(letters)}"/></svg>\n`
  );
}

/** The letters as a path, in the middle of the tile. */
function outlined(letters) {
  const size = 17;
  return font.getPath(letters, 20 - font.getAdvanceWidth(letters, size) / 2, 26, size).toPathData(1);
}
