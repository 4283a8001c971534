/*
 * Sets the lint rules by kind of file. The blocks are applied from top to bottom, and where
 * several match a file, the later one decides about a rule that both name. Apart from the usual
 * presets, it keeps two rules of the house: a check of its own for arrows, and a ban on asking the
 * local clock for days and hours outside the few files that deal with time zones.
 */
import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';
import { arrows } from './tools/arrows.mjs';

/**
 * Shown for the patterns below and for the date pipe in templates. The patterns are anchored, so
 * getHours() is reported and getUTCHours() isn't; new Date(ms) passes, while new Date(year, month)
 * is reported, because its parts are read in the local zone. Formatting passes once it names a
 * timeZone directly in its options.
 */
const CLOCK =
  'On which day or hour something is depends on the clock of some zone: see src/records/calendar.ts.';
/** What asks the clock of the device or of the server, which may stand anywhere. */
const OWN_CLOCK = [
  'CallExpression[callee.property.name=/^[gs]et(Date|Day|Month|FullYear|Hours|Minutes)$/]',
  'NewExpression[callee.name="Date"][arguments.length>1]',
  'CallExpression[callee.property.name=/^(slice|split|substring)$/][callee.object.callee.property.name="toISOString"]',
  'CallExpression[callee.property.name=/^toLocale(Date|Time)String$/]:not(:has(Property[key.name="timeZone"]))',
  ':matches(CallExpression, NewExpression)[callee.property.name="DateTimeFormat"][arguments.length>0]:not(:has(Property[key.name="timeZone"]))',
  'CallExpression[callee.object.name="DateTime"]',
  'ImportDeclaration[source.value="@angular/common"] > ImportSpecifier[imported.name=/^(DatePipe|formatDate)$/]',
].map((selector) => ({ selector, message: CLOCK }));

/**
 * Order matters: a file in backend first gets no-explicit-any as an error and then, from the next
 * block, "off". An entry with nothing but ignores holds for the whole run. A rule's options are
 * replaced and not merged, so a second no-restricted-syntax block for the same files would drop
 * the clock patterns. The house rule for arrows needs a folder below src or backend: src/core/a.ts
 * is checked, src/main.ts isn't.
 */
export default tseslint.config(
  { ignores: ['dist', '.angular', 'node_modules', 'src/assets'] },
  {
    files: ['**/*.ts'],
    extends: [...tseslint.configs.recommended],
    rules: {
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
      '@typescript-eslint/no-unused-vars': ['error', { ignoreRestSiblings: true, argsIgnorePattern: '^_' }],
      '@typescript-eslint/no-explicit-any': 'error',
    },
  },
  {
    files: ['backend/**/*.ts', 'e2e/**/*.ts'],
    rules: { '@typescript-eslint/no-explicit-any': 'off' }, // the server library's own types are open
  },
  {
    files: ['src/**/*.ts'],
    extends: [...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@angular-eslint/component-selector': 'off', // selectors are given names
      '@angular-eslint/component-class-suffix': 'off',
    },
  },
  {
    files: ['src/**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
    rules: {
      'no-restricted-syntax': [
        'error',
        { selector: 'BoundAttribute[name="innerHTML"]', message: 'Markup is shown with [markup].' },
        { selector: 'BindingPipe[name="date"]', message: CLOCK },
      ],
    },
  },
  {
    files: ['src/*/**/*.ts', 'backend/*/**/*.ts'],
    ignores: ['**/*.spec.ts', '**/*.test.ts'],
    plugins: { house: { rules: { arrows } } },
    rules: { 'house/arrows': 'error' },
  },
  {
    files: ['src/**/*.ts', 'backend/**/*.ts'],
    ignores: ['**/*.spec.ts', '**/*.test.ts', 'src/records/calendar.ts', 'src/core/timezone/*.ts'],
    rules: { 'no-restricted-syntax': ['error', ...OWN_CLOCK] },
  },
);
