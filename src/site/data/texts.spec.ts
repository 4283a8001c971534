import { readdirSync, readFileSync } from 'node:fs';
import { BLOG_POSTS } from '../editorial/blog/blog-tables';

// Most of the site's texts are put together by programs, and nobody reads all of them in the result.

const read = (file: string) => readFileSync(`src/assets/${file}`, 'utf8');
const files = ['data', 'glossary'].flatMap((folder) =>
  readdirSync(`src/assets/${folder}`).map((name) => `${folder}/${name}`),
);
const records: Record<string, unknown> = {
  ...Object.fromEntries(files.map((file) => [file, JSON.parse(read(file))])),
  posts: BLOG_POSTS,
};
const OTHER_LANGUAGE = /^glossary\/(es|fr|pt)/;

/** All texts and lists in a value, with the way to each. */
function* partsOf(value: unknown, path = ''): Generator<[path: string, part: string | unknown[]]> {
  if (typeof value === 'string' || Array.isArray(value)) yield [path, value];
  if (typeof value !== 'object' || !value) return;
  for (const [key, inner] of Object.entries(value)) yield* partsOf(inner, path ? `${path}/${key}` : key);
}

/** "an hour", "an RSI", "an XRP wallet", but "a SEPA transfer", "a euro", "a user", "a one-time code". */
function isArticleWrong(article: string, word: string): boolean {
  const spelled = /^[AEFHILMNORSX][A-Z\d]*$/.test(word) && word !== 'SEPA';
  const vowel = spelled || /^(hour|honest|(?!eu|one|uni(?!n)|us)[aeiou])/i.test(word);
  return vowel !== (article.toLowerCase() === 'an');
}

it.each<[string, (text: string, path: string) => boolean]>([
  ['names what is missing', (text) => /\b(undefined|null|NaN)\b|\[object/.test(text)],
  ['has a blank too many', (text) => /^ | $| {2}/.test(text)],
  ['has a sign too many', (text) => /(?<!\.)\.\.(?!\.)|[,;:?!][,.]/.test(text)],
  ['holds a name that only programs use', (text) => / /.test(text) && /_/.test(text)],
  ['explains a name by itself', (text) => /\b([\w ]+) \(\1\)/.test(text)],
  [
    'says "a" before a vowel, or "an" before none',
    (text, path) =>
      !OTHER_LANGUAGE.test(path) &&
      Array.from(text.matchAll(/\b(an?) (\w+)/gi)).some(([, article, word]) =>
        isArticleWrong(article!, word!),
      ),
  ],
])('no text %s', (_, isWrong) => {
  const wrong = Array.from(partsOf(records)).filter(
    ([path, text]) => typeof text === 'string' && isWrong(text, path),
  );
  expect(wrong).toEqual([]);
});

it('no list says the same twice', () => {
  const twice = Array.from(partsOf(records)).filter(
    ([path, list]) =>
      Array.isArray(list) &&
      !path.endsWith('/symbolAliases') && // which nobody reads
      new Set(list.map((one) => JSON.stringify(one))).size < list.length,
  );
  expect(twice.map(([path]) => path)).toEqual([]);
});

it('the Italian glossary is the English one', () => {
  expect(read('glossary/it.json')).toBe(read('glossary/en.json'));
});
