const features =
  '^src/app/(auth|home|products|plans|addons|payments|bonuses|sales|verification|sim|stories|reports|accounts|chat|eok|profile)/';
const top = '^src/app/core/(routing|start)/';

/** @type {import('dependency-cruiser').IConfiguration} */
module.exports = {
  forbidden: [
    {
      name: 'no-rings',
      comment: 'static imports never form a ring',
      severity: 'error',
      from: {},
      to: { circular: true, viaOnly: { dependencyTypesNot: ['dynamic-import', 'type-only'] } },
    },
    {
      name: 'kit-stands-alone',
      severity: 'error',
      from: { path: '^src/app/kit/' },
      to: { path: '^src/app/', pathNot: '^src/app/kit/', dependencyTypesNot: ['dynamic-import'] },
    },
    {
      name: 'core-and-device-know-no-screens',
      severity: 'error',
      from: { path: '^src/app/(core|device)/', pathNot: top },
      to: { path: ['^src/app/shell/', features, top], dependencyTypesNot: ['dynamic-import'] },
    },
    {
      name: 'shell-knows-no-features',
      severity: 'error',
      from: { path: '^src/app/shell/' },
      to: { path: [features, top], dependencyTypesNot: ['dynamic-import'] },
    },
    {
      name: 'features-know-no-start',
      severity: 'error',
      from: { path: features },
      to: { path: top, dependencyTypesNot: ['dynamic-import'] },
    },
    {
      name: 'features-share-services-only',
      comment: 'a component that two features draw belongs in shell/',
      severity: 'error',
      from: { path: '^src/app/([^/]+)/', pathNot: ['^src/app/(core|device|shell|kit)/'] },
      to: {
        path: features,
        pathNot: ['^src/app/$1/', '^src/app/[^/]+/(services|tables)/'],
        dependencyTypesNot: ['dynamic-import'],
      },
    },
    {
      name: 'tables-import-nothing',
      severity: 'error',
      from: { path: '/tables/', pathNot: '\\.test\\.ts$' },
      to: { pathNot: '/tables/' },
    },
    {
      name: 'stand-in-forms-no-rings',
      comment: 'tables <- content <- state <- operations, types as well',
      severity: 'error',
      from: { path: '^middleware/' },
      to: { circular: true },
    },
    {
      name: 'content-knows-no-state',
      severity: 'error',
      from: { path: '^middleware/content/' },
      to: { path: '^middleware/', pathNot: '^middleware/(content|tables)/' },
    },
    {
      name: 'state-knows-no-operations',
      severity: 'error',
      from: { path: '^middleware/state/' },
      to: { path: '^middleware/', pathNot: '^middleware/(state|content|tables)/' },
    },
    {
      name: 'app-without-tools',
      severity: 'error',
      from: { path: '^src/' },
      to: { path: '^(middleware|scripts|gallery|e2e)/' },
    },
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    tsPreCompilationDeps: true,
    tsConfig: { fileName: 'tsconfig.app.json' },
    enhancedResolveOptions: { exportsFields: ['exports'], conditionNames: ['import', 'default', 'types'] },
  },
};
