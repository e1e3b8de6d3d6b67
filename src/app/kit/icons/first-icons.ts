import { IconDefinition } from './icon-definition';

// What the first screen draws, apart from the rest that it need not load.

export const ArrowLeftIcon: IconDefinition = {
  name: 'arrow_left',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M20 12H4M11 5l-7 7 7 7"/></svg>',
};

export const NetworkIssueIcon: IconDefinition = {
  name: 'network_issue',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M2.5 9a14 14 0 0 1 3.2-2.3M11.5 5a14 14 0 0 1 10 4M5.75 12.5a9.3 9.3 0 0 1 3.2-1.9M15 10.7a9.3 9.3 0 0 1 3.25 1.8M9 16a4.6 4.6 0 0 1 4-1.2M4.5 3.5l15 17"/><path stroke-width="2" d="M12 19.5h.01"/></svg>',
};

export const NetworkSuccessIcon: IconDefinition = {
  name: 'network_success',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M2.5 9a14 14 0 0 1 19 0M5.75 12.5a9.3 9.3 0 0 1 12.5 0M9 16a4.6 4.6 0 0 1 6 0"/><path stroke-width="2" d="M12 19.5h.01"/></svg>',
};

export const DeleteIcon: IconDefinition = {
  name: 'delete',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M4 6.5h16M9 6.5V5a1.5 1.5 0 0 1 1.5-1.5h3A1.5 1.5 0 0 1 15 5v1.5M5.75 6.5l.8 12.15a2 2 0 0 0 2 1.85h6.9a2 2 0 0 0 2-1.85l.8-12.15M10 10.5v6M14 10.5v6"/></svg>',
};

export const PaymentIcon: IconDefinition = {
  name: 'payment',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><rect x="2.5" y="5.5" width="19" height="13" rx="2"/><path d="M2.5 9.5h19M6 15h4"/></svg>',
};

export const UserIcon: IconDefinition = {
  name: 'user',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><circle cx="12" cy="8" r="4.5"/><path d="M4 20.5c0-3.7 3.5-6 8-6s8 2.3 8 6"/></svg>',
};
