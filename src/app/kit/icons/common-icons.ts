import { IconDefinition } from './icon-definition';

export const CheckHiDarkIcon: IconDefinition = {
  name: 'check_hi_dark',
  data: '<svg viewBox="0 0 96 96" fill="none" stroke-linecap="round" stroke-linejoin="round"><path stroke="#fff" stroke-width="17" d="M17.5 51.5 37 71l41.5-44.5"/><g stroke="#ccc" stroke-width="2.6" stroke-dasharray="0 6"><path d="M17.5 51.5 37 71l41.5-44.5" stroke-dashoffset="0"/><path d="M21 47 37.2 63.2 74.5 23.2" stroke-dashoffset="3"/><path d="M14 56 36.8 78.8 82.5 29.8" stroke-dashoffset="3"/></g></svg>',
};

export const CheckHiLightIcon: IconDefinition = {
  name: 'check_hi_light',
  data: '<svg viewBox="0 0 96 96" fill="none" stroke-linecap="round" stroke-linejoin="round"><path stroke="#d8232a" stroke-width="17" d="M17.5 51.5 37 71l41.5-44.5"/><g stroke="#b3161c" stroke-width="2.6" stroke-dasharray="0 6"><path d="M17.5 51.5 37 71l41.5-44.5" stroke-dashoffset="0"/><path d="M21 47 37.2 63.2 74.5 23.2" stroke-dashoffset="3"/><path d="M14 56 36.8 78.8 82.5 29.8" stroke-dashoffset="3"/></g></svg>',
};

export const BiometricIcon: IconDefinition = {
  name: 'biometric',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M12 11.5v1.6c0 2.9-.5 5.4-1.6 7.9"/><path d="M7.7 19.9c1.2-2.2 1.7-4.5 1.7-7.1v-1.2a2.6 2.6 0 0 1 5.2 0v1.5c0 2.7-.3 5-1 7.2"/><path d="M5 17.8c1.2-1.9 1.6-3.6 1.6-5.6v-.7a5.4 5.4 0 0 1 10.8 0v1.6c0 2-.2 3.9-.6 5.6"/><path d="M3.6 14.3c.2-.9.2-1.8.2-2.8a8.2 8.2 0 0 1 12.1-7.2M18.4 6.3a8.2 8.2 0 0 1 1.8 5.2c0 1.6 0 3-.2 4.3"/></svg>',
};

export const BonusIcon: IconDefinition = {
  name: 'bonus',
  data: '<svg viewBox="0 0 32 32" fill="none" stroke-linecap="round" stroke-linejoin="round"><rect x="4.5" y="10.5" width="23" height="5.5" rx="1"/><path d="M6.5 16v10a1.5 1.5 0 0 0 1.5 1.5h16a1.5 1.5 0 0 0 1.5-1.5V16M16 10.5v17M16 10.5c-1.3-4-3.2-6-5.4-6a3 3 0 0 0 0 6ZM16 10.5c1.3-4 3.2-6 5.4-6a3 3 0 0 1 0 6Z"/></svg>',
};

export const CallIcon: IconDefinition = {
  name: 'call',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M8.3 4.2 9.9 7.9a1.5 1.5 0 0 1-.4 1.7L8.1 10.8a11.6 11.6 0 0 0 5.1 5.1l1.2-1.4a1.5 1.5 0 0 1 1.7-.4l3.7 1.6a1.5 1.5 0 0 1 .9 1.6l-.4 2.2a1.5 1.5 0 0 1-1.5 1.2C10.3 20.7 3.3 13.7 3.3 5.2a1.5 1.5 0 0 1 1.2-1.5l2.2-.4a1.5 1.5 0 0 1 1.6.9Z"/></svg>',
};

export const CallsContactsIcon: IconDefinition = {
  name: 'calls_contacts',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><rect x="3.5" y="2.5" width="15" height="19" rx="2"/><path d="M18.5 5.5h1a1 1 0 0 1 1 1v2a1 1 0 0 1-1 1h-1M18.5 9.5h1a1 1 0 0 1 1 1v2a1 1 0 0 1-1 1h-1M18.5 13.5h1a1 1 0 0 1 1 1v2a1 1 0 0 1-1 1h-1M7 16.5c0-1.9 1.7-3 4-3s4 1.1 4 3"/><circle cx="11" cy="9" r="2.25"/></svg>',
};

export const ChevronDownIcon: IconDefinition = {
  name: 'chevron_down',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="m5 9 7 7 7-7"/></svg>',
};

export const CopyIcon: IconDefinition = {
  name: 'copy',
  data: '<svg viewBox="0 0 18 18" fill="none" stroke-linecap="round" stroke-linejoin="round"><rect x="6.5" y="6.5" width="9" height="9" rx="1.5"/><path d="M6.5 11.5H4A1.5 1.5 0 0 1 2.5 10V4A1.5 1.5 0 0 1 4 2.5h6A1.5 1.5 0 0 1 11.5 4v2.5"/></svg>',
};

export const EditIcon: IconDefinition = {
  name: 'edit',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="m4 20 .9-4.6L16 4.3a2 2 0 0 1 2.8 0l.9.9a2 2 0 0 1 0 2.8L8.6 19.1ZM14 6.3l3.7 3.7"/></svg>',
};

export const HeartIcon: IconDefinition = {
  name: 'heart',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-width="0"><path fill="currentColor" fill-rule="evenodd" d="M3.86 12.94a5.5 5.5 0 0 1 7.78-7.78l.36.36.36-.36a5.5 5.5 0 0 1 7.78 7.78l-7.79 7.81a.5.5 0 0 1-.7 0Zm.71-.71L12 19.67l7.43-7.44a4.5 4.5 0 0 0-6.36-6.36L12 6.94l-1.07-1.07a4.5 4.5 0 0 0-6.36 6.36Z"/></svg>',
};

export const HomeIcon: IconDefinition = {
  name: 'home',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M2.5 11.5 12 3.5l9.5 8M4.75 9.6V19a1.5 1.5 0 0 0 1.5 1.5h11.5a1.5 1.5 0 0 0 1.5-1.5V9.6M16.5 7.3V4.5H19v4.9"/><path stroke-width="1.0225" d="M9.5 20.5v-6a1 1 0 0 1 1-1h3a1 1 0 0 1 1 1v6M12.6 17.1v.4"/></svg>',
};

export const InfoCircleIcon: IconDefinition = {
  name: 'info_circle',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><circle cx="12" cy="12" r="9"/><path d="M12 11v5.75"/><circle cx="12" cy="7.75" r=".9" fill="#333333" stroke-width=".4"/></svg>',
};

export const PlusIcon: IconDefinition = {
  name: 'plus',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M12 4.5v15M4.5 12h15"/></svg>',
};

export const SmsIcon: IconDefinition = {
  name: 'sms',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M5 8.5h9a2.5 2.5 0 0 1 2.5 2.5v4a2.5 2.5 0 0 1-2.5 2.5H8.5l-3.5 3v-3A2.5 2.5 0 0 1 2.5 15v-4A2.5 2.5 0 0 1 5 8.5ZM8 8.5V6a2.5 2.5 0 0 1 2.5-2.5H19A2.5 2.5 0 0 1 21.5 6v5a2.5 2.5 0 0 1-2.5 2.5v3l-2.5-2"/><path stroke-width="1.4" d="M6.5 13h.01M9.5 13h.01M12.5 13h.01"/></svg>',
};

export const StarIcon: IconDefinition = {
  name: 'star',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="m12 3.3 2.59 6.04 6.54.59-4.95 4.33 1.46 6.41L12 17.3l-5.64 3.37 1.46-6.41-4.95-4.33 6.54-.59Z"/></svg>',
};
