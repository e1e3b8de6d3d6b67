const months = Array.from({ length: 12 }, (_, month) =>
  new Date(2000, month).toLocaleString('en', { month: 'long' }),
);

/** Keys of texts that the app puts together: how they begin, and everything that can follow. */
export const composedTexts: Readonly<Record<string, readonly string[]>> = {
  'allowances.counters.title.': ['internet', 'minute', 'sms/mms'],
  'allowances.counters.units.': ['gb', 'mb', 'minute', 'sms/mms'],
  'allowances.counters.zones.': ['home', 'abroad', 'roaming'],
  'auto-payment.orders.': ['creation', 'change', 'removal'],
  'auto-payment.template.': ['debit-type', 'debit-amount', 'debit-date', 'payment-card', 'configured-by'],
  'buttons.e-sim-counter': ['-hours', '-minutes', '-seconds'],
  'chat.agent-status.': ['connection', 'online', 'offline'],
  'kit.action.': ['close_outlined', 'search', 'calls_contacts', 'camera', 'copy'],
  // these are wordings: most texts come from the operator, so not every key has one here
  'links.': [],
  'money-on-its-way.': ['number', 'account', 'new-number'],
  'months.': months,
  'months.full.': months.map((month) => month.slice(0, 3)),
  'orders.package-': ['renewed', 'priced-anew'],
  'orders.told.': ['begun', 'accepted', 'refused', 'not-done', 'not-known'],
  'pin.action.': ['add', 'remove', 'replace', 'repeat-new'],
  'pin.code.': ['add', 'remove', 'replace', 'enter', 'repeat', 'repeat-new'],
  'plans.discount.week.': ['one', 'few', 'many', 'other'],
  'plans.recurring.': ['DAY', 'WEEK', 'MONTH'].flatMap((unit) => [`${unit}.default`, `${unit}.custom`]),
  'products.add-ons.tarnello-tv.orders.': ['ACTIVATE', 'DEACTIVATE'],
  'profile.': ['activationDate', 'activeTill', 'internal-passport', 'foreign-passport', 'booklet-passport'],
  'refill.': ['other', 'googlePay', 'applePay'],
  'z-ez.categories.': ['tariff', 'internet', 'services', 'bonuses', 'phone'],
  'z-ez.ppm-timer': ['-minutes', '-seconds'],
};
