/** The house is described in ARCHITECTURE.md. Every folder but these is a feature, also one that is new. */
const feature = '^src/app/(?!(kit|core|device|shell|start)/)[^/]+/';
const top = '^src/app/(start/|[^/]+\\.ts$)';

/** The features from the top floor to the ground, as in ARCHITECTURE.md: each may use those behind it. */
const floors = `
  reports products home auto-payments
  tv plans addons transfers
  profile accounts auth
  assistant stories sales migration
  payments diagnostics bonuses
  verification sim chat blocks`
  .trim()
  .split(/\s+/);
/** What may be looked up to all the same, by whom, and why. */
const lookedUpTo = {
  // the monthly package is part of the plan, and an add-on brings it back
  diagnostics: [
    'plans/services/plan.service',
    'addons/services/addons-presentation.service',
    'addons/services/confirmation.service',
  ],
  // the programme is joined by an add-on, an offer may bring one, and a gift is confirmed like one
  bonuses: ['addons/services/addons-presentation.service', 'addons/services/confirmation.service'],
};

/** @type {import('dependency-cruiser').IConfiguration} */
module.exports = {
  forbidden: [
    {
      name: 'no-rings',
      comment:
        'Files that need each other can only be read, tested and loaded together. Move what both need into a file below them; who only tells that something has changed publishes it; who only shows something loads it with import().',
      severity: 'error',
      from: {},
      to: { circular: true, viaOnly: { dependencyTypesNot: ['dynamic-import', 'type-only'] } },
    },
    {
      name: 'kit-stands-alone',
      comment:
        'The kit draws and knows nothing of the product, so any screen can use it. Hand in what it needs as an input, or put the component into shell/.',
      severity: 'error',
      from: { path: '^src/app/kit/' },
      to: { path: '^src/app/', pathNot: '^src/app/kit/', dependencyTypesNot: ['dynamic-import'] },
    },
    {
      name: 'core-and-device-know-no-screens',
      comment:
        'Every screen loads core and device: what they import comes with the first download. Move the state that both need down, fetch the rest with import(), or name a token that start/ provides, such as ON_DEMAND_FEATURES.',
      severity: 'error',
      from: { path: '^src/app/(core|device)/' },
      to: { path: ['^src/app/shell/', feature, top], dependencyTypesNot: ['dynamic-import'] },
    },
    {
      name: 'shell-knows-no-features',
      comment:
        'The shell surrounds every screen. Hand in what it draws as an input, move the state that it needs to core/, or fetch the feature with import().',
      severity: 'error',
      from: { path: '^src/app/shell/' },
      to: { path: [feature, top], dependencyTypesNot: ['dynamic-import'] },
    },
    {
      name: 'features-know-no-start',
      comment:
        'start/ knows all features, so a feature that imports it would bring them all. Routes are addresses (core/tables/routes.ts); other features open through ModuleInjectorService.',
      severity: 'error',
      from: { path: feature },
      to: { path: top, dependencyTypesNot: ['dynamic-import'] },
    },
    {
      name: 'features-share-services-only',
      comment:
        "Another feature's pages and components may change with it. Use its services/ and tables/; a component that two features draw belongs in shell/, or comes with import() and app-late.",
      severity: 'error',
      from: { path: '^src/app/([^/]+)/', pathNot: ['^src/app/(core|device|shell|kit|start)/'] },
      to: {
        path: feature,
        pathNot: ['^src/app/$1/', '^src/app/[^/]+/(services|tables)/'],
        dependencyTypesNot: ['dynamic-import'],
      },
    },
    ...floors.slice(1).map((name, index) => ({
      name: `${name}-looks-down`,
      comment:
        'Features stand on floors, or they become one ring in which nothing can be changed alone. Move what both need to the lower one or to core/, fetch it with import(), or name a token that the higher one provides.',
      severity: 'error',
      from: { path: `^src/app/${name}/`, pathNot: '\\.test\\.ts$' },
      to: {
        path: `^src/app/(${floors.slice(0, index + 1).join('|')})/`,
        pathNot: (lookedUpTo[name] ?? []).map((file) => `^src/app/${file}\\.ts$`),
        dependencyTypesNot: ['dynamic-import'],
      },
    })),
    {
      name: 'each-feature-has-its-floor',
      comment: 'Say in the list above, and in ARCHITECTURE.md, which features a new one may use.',
      severity: 'error',
      from: { path: feature, pathNot: `^src/app/(${floors.join('|')})/` },
      to: {},
    },
    {
      name: 'tables-import-nothing',
      comment:
        'Records and keys are used from everywhere, so they must not drag anything along. Put the code that needs a service into services/.',
      severity: 'error',
      from: { path: '/tables/', pathNot: '\\.test\\.ts$' },
      to: { pathNot: '/tables/' },
    },
    {
      name: 'stand-in-forms-no-rings',
      comment:
        'In the stand-in imports point one way, types as well: tables <- content <- state <- operations. Move the record that both need into tables/.',
      severity: 'error',
      from: { path: '^middleware/' },
      to: { circular: true },
    },
    {
      name: 'content-knows-no-state',
      comment:
        'What the operator offers is the same for everybody. Let the operation hand in what hangs on the subscriber.',
      severity: 'error',
      from: { path: '^middleware/content/' },
      to: { path: '^middleware/', pathNot: '^middleware/(content|tables)/' },
    },
    {
      name: 'state-knows-no-operations',
      comment:
        'Operations answer calls and change the state, never the other way round. Move what both need into state/.',
      severity: 'error',
      from: { path: '^middleware/state/' },
      to: { path: '^middleware/', pathNot: '^middleware/(state|content|tables)/' },
    },
    {
      name: 'app-without-tools',
      comment:
        'Subscribers get src/ alone. Move what the app needs into it; tools and journeys may import from there.',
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
