// @ts-check
import angular from 'angular-eslint';
import js from '@eslint/js';
import tseslint from 'typescript-eslint';

/**
 * Where several objects match a file, the later one wins, so exceptions have to stand below the
 * rules they lift: a file in e2e gets no-restricted-syntax from the block for all TypeScript and
 * loses it further down. A rule set again is replaced, not merged; a second no-restricted-imports
 * for the same files would drop the whole list here. That list covers the folders named in its
 * pattern and the files directly in src/app, not other folders beside them. The object with
 * nothing but ignores holds for the entire configuration. eqeqeq still lets == null through, which
 * also catches undefined.
 */
export default tseslint.config(
  {
    ignores: [
      'dist',
      '.angular',
      'src/generated',
      'src/assets',
      'test-results',
      'playwright-report',
      'android',
      'ios',
    ],
  },
  {
    files: ['**/*.ts'],
    extends: [
      js.configs.recommended,
      ...tseslint.configs.strict,
      ...tseslint.configs.stylistic,
      ...angular.configs.tsRecommended,
    ],
    processor: angular.processInlineTemplates,
    rules: {
      'no-console': ['error', { allow: ['error', 'warn'] }],
      'max-lines': ['error', { max: 350, skipBlankLines: true, skipComments: true }],
      'no-restricted-syntax': [
        'error',
        {
          selector: 'VariableDeclarator[id.type="ObjectPattern"][init.name=/^(Link|Setting|Storage)Key$/]',
          message: 'It brings the whole table into the first download. Name the members where they are used.',
        },
      ],
      '@angular-eslint/component-selector': [
        'error',
        { type: 'element', prefix: ['app', 'rk', 'gallery'], style: 'kebab-case' },
      ],
      '@angular-eslint/directive-selector': 'off',
      '@angular-eslint/no-input-rename': ['error', { allowedNames: ['aria-label'] }],
      '@typescript-eslint/explicit-member-accessibility': ['error', { accessibility: 'no-public' }],
      '@typescript-eslint/no-extraneous-class': ['error', { allowWithDecorator: true }],
      '@typescript-eslint/consistent-type-definitions': ['error', 'interface'],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      '@typescript-eslint/no-empty-function': 'off',
      '@typescript-eslint/no-invalid-void-type': 'off',
      eqeqeq: ['error', 'always', { null: 'ignore' }],
    },
  },
  {
    files: ['src/app/*.ts', 'src/app/{kit,core,device,shell,auth,start}/**/*.ts'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          name: '@ionic/angular',
          message:
            'It brings every component into the first download. Take it from @ionic/angular/common, @ionic/angular/ion-… or @ionic/core/components.',
        },
        {
          name: '@angular/core/rxjs-interop',
          importNames: ['rxResource'],
          message: 'It weighs on the first screen. Take the one in core/common/rx-resource.',
        },
        {
          name: '@angular/core',
          importNames: ['resource'],
          message: 'It weighs on the first screen. Take rxResource from core/common/rx-resource.',
        },
        {
          name: '@angular/common',
          importNames: ['CommonModule', 'DatePipe', 'DecimalPipe', 'formatDate', 'formatNumber'],
          message: 'Its tables of locales weigh on the first screen. Take core/common/dates.',
        },
        {
          name: '@angular/cdk/scrolling',
          message: 'It weighs on the first screen. Take rk-long-list.',
        },
      ],
    },
  },
  {
    files: ['src/**/tables/**/*.ts', '**/*.test.ts', 'middleware/state/**/*.ts'],
    rules: { 'max-lines': 'off' },
  },
  {
    files: ['**/*.test.ts', 'e2e/**/*.ts'],
    rules: {
      'no-restricted-syntax': 'off',
      '@typescript-eslint/no-non-null-assertion': 'off',
      '@angular-eslint/component-selector': 'off',
    },
  },
  {
    files: ['scripts/**/*.ts', 'middleware/**/*.ts'],
    rules: { 'no-console': 'off' },
  },
  {
    // Playwright reads the names of the fixtures out of the pattern, also out of an empty one.
    files: ['e2e/**/*.ts'],
    rules: { 'no-empty-pattern': ['error', { allowObjectPatternsAsParameters: true }] },
  },
  {
    files: ['**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
    rules: {
      '@angular-eslint/template/label-has-associated-control': [
        'error',
        { controlComponents: ['rk-toggle'] },
      ],
    },
  },
);
