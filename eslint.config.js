import angular from 'angular-eslint';
import { readdirSync } from 'node:fs';
import tseslint from 'typescript-eslint';

/** Folders of src that are not features: see the arrows below. */
const GROUND = ['assets', 'core', 'desktop', 'kit', 'phone', 'shell', 'styles', 'testing'];
const features = readdirSync('src', { withFileTypes: true })
  .filter((entry) => entry.isDirectory() && !GROUND.includes(entry.name))
  .map(({ name }) => name);

/** Forbids imports whose relative path leads into one of the folders. */
function away(from, folders, message, allowTypeImports = false) {
  const patterns = folders.map((folder) => ({
    regex: `^(\\.\\./)+${folder}(/|$)`,
    message,
    allowTypeImports,
  }));
  return {
    files: [`src/${from}/**/*.ts`],
    rules: { '@typescript-eslint/no-restricted-imports': ['error', { patterns }] },
  };
}

/** Features, and the shell too, meet a feature only at its index; lazy routes lead to its pages. */
function throughIndex(folder) {
  // A relative path doesn't tell a folder of the feature's own from a feature with the same name.
  const own = readdirSync(`src/${folder}`, { recursive: true, withFileTypes: true }).map(({ name }) => name);
  const others = features.filter((name) => name !== folder && !own.includes(name));
  const message = 'What a feature offers to others stands in its index.';
  const patterns = others.map((name) => ({ regex: `^(\\.\\./)+${name}/(?!index$).+`, message }));
  // `site` has a shell of its own.
  if (folder !== 'shell' && folder !== 'site') {
    patterns.push({
      regex: '^(\\.\\./)+shell(/|$)',
      message: 'Features know nothing of the shell around them.',
    });
  }
  return { files: [`src/${folder}/**/*.ts`], rules: { 'no-restricted-imports': ['error', { patterns }] } };
}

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
  },
  away('kit', [...features, 'core', 'shell', 'desktop', 'phone'], 'The kit knows nothing of this product.'),
  // The stores pass on records whose types belong to the features.
  away('core', [...features, 'shell'], 'The core stands below all features.', true),
  ...[...features, 'shell'].map(throughIndex),
);
