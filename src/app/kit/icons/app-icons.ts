import { IconDefinition } from './icon-definition';
import { UnlimitedIcon } from './kit-icons';

export const ActivateIcon: IconDefinition = {
  name: 'activate',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M20.6 9.5A9 9 0 1 1 16 3.95M8 11.25l3.5 3.5L21 5"/></svg>',
};

export const AddOnsIcon: IconDefinition = {
  name: 'add_ons',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><rect x="6.5" y="2.5" width="11" height="19" rx="2"/><path d="M12 7.5v6M9 10.5h6M11 18.75h2"/></svg>',
};

export const AutoTopUpIcon: IconDefinition = {
  name: 'auto_top_up',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M20.4 9.5A8.9 8.9 0 0 0 4.6 7.2M4.1 3.5l.3 3.9 3.9-.3M3.6 14.5a8.9 8.9 0 0 0 15.8 2.3M19.9 20.5l-.3-3.9-3.9.3M12 8.5v7M8.5 12h7"/></svg>',
};

export const BackspaceHiDarkIcon: IconDefinition = {
  name: 'backspace_hi_dark',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path stroke="#f3f3f7" d="M8.6 5.5h10.9a2 2 0 0 1 2 2v9a2 2 0 0 1-2 2H8.6a2 2 0 0 1-1.5-.7L2.5 12l4.6-5.8a2 2 0 0 1 1.5-.7ZM11.5 9.5l5 5M16.5 9.5l-5 5"/></svg>',
};

export const BackspaceHiLightIcon: IconDefinition = {
  name: 'backspace_hi_light',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path stroke="#1b1b22" d="M8.6 5.5h10.9a2 2 0 0 1 2 2v9a2 2 0 0 1-2 2H8.6a2 2 0 0 1-1.5-.7L2.5 12l4.6-5.8a2 2 0 0 1 1.5-.7ZM11.5 9.5l5 5M16.5 9.5l-5 5"/></svg>',
};

export const BlockIcon: IconDefinition = {
  name: 'block',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><circle cx="12" cy="12" r="9"/><path d="m5.65 5.65 12.7 12.7"/></svg>',
};

export const BonusChangeIcon: IconDefinition = {
  name: 'bonus_change',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M4 8.5h15.5M16 5l3.5 3.5L16 12M20 15.5H4.5M8 12l-3.5 3.5L8 19"/></svg>',
};

export const BonusPlusIcon: IconDefinition = {
  name: 'bonus_plus',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M12 8.5v12M3.5 8.5h17v3.5h-17ZM4.75 12v7a1.5 1.5 0 0 0 1.5 1.5H13M19.25 12v1.5M12 8.5c-1-3.2-2.4-4.8-4.1-4.8a2.4 2.4 0 0 0 0 4.8M12 8.5c1-3.2 2.4-4.8 4.1-4.8a2.4 2.4 0 0 1 0 4.8M18.5 15.5v6M15.5 18.5h6"/></svg>',
};

export const CalendarIcon: IconDefinition = {
  name: 'calendar',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><rect x="3.5" y="4.5" width="17" height="16" rx="2"/><path d="M3.5 9.5h17M8 2.5v4M16 2.5v4"/><path stroke-width="1.4" d="M8 13h.01M12 13h.01M16 13h.01M8 16.75h.01M12 16.75h.01"/></svg>',
};

export const ClockIcon: IconDefinition = {
  name: 'clock',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><circle cx="12" cy="12" r="9"/><path d="M12 6.5V12l3.5 2.5"/></svg>',
};

export const CoinsIcon: IconDefinition = {
  name: 'coins',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><ellipse cx="9" cy="6.5" rx="6.5" ry="3"/><path d="M2.5 6.5v4c0 1.66 2.9 3 6.5 3M2.5 10.5v4c0 1.66 2.9 3 6.5 3M15.5 6.5v2.6M21.5 12v6.5c0 1.66-2.7 3-6 3s-6-1.34-6-3V12M9.5 15.2c0 1.66 2.7 3 6 3s6-1.34 6-3"/><ellipse cx="15.5" cy="12" rx="6" ry="2.9"/></svg>',
};

export const CompareIcon: IconDefinition = {
  name: 'compare',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><rect x="8.5" y="8.5" width="12" height="13" rx="1.5"/><path d="M6 18.5A1.5 1.5 0 0 1 5.5 17.5V7A1.5 1.5 0 0 1 7 5.5h9.5A1.5 1.5 0 0 1 17.75 6.2M3 15.5A1.5 1.5 0 0 1 2.5 14.5V4A1.5 1.5 0 0 1 4 2.5h9.5A1.5 1.5 0 0 1 14.75 3.2M11.5 12h6M11.5 14h6M11.5 16h6M11.5 18h3.5"/></svg>',
};

export const DataIcon: IconDefinition = {
  name: 'data',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M7 3.5 11.5 9H9v11.5H5V9H2.5ZM17 20.5 21.5 15H19V3.5h-4V15h-2.5Z"/></svg>',
};

export const ESimIcon: IconDefinition = {
  name: 'esim',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M6.5 2.5h6.7a2 2 0 0 1 1.4.6l4.3 4.3a2 2 0 0 1 .6 1.4v10.7a2 2 0 0 1-2 2h-11a2 2 0 0 1-2-2v-15a2 2 0 0 1 2-2Z"/><path d="M9 14.5h6.2a3.1 3.1 0 1 0-1 2.3"/></svg>',
};

export const ExpensesIcon: IconDefinition = {
  name: 'expenses',
  data: '<svg viewBox="0 0 32 32" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M10.5 3.5H25A1.5 1.5 0 0 1 26.5 5v23.5l-3.5-2-3.5 2-3.5-2-3.5 2-3.5-2-3.5 2V8.5ZM10.5 3.5v5h-5M15 11.5h7.5M15 16h7.5M15 20.5h7.5M9.5 11.5h2M9.5 16h2M9.5 20.5h2"/></svg>',
};

export const FaceIdIcon: IconDefinition = {
  name: 'face_id',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M3.5 8V5.5a2 2 0 0 1 2-2H8M16 3.5h2.5a2 2 0 0 1 2 2V8M20.5 16v2.5a2 2 0 0 1-2 2H16M8 20.5H5.5a2 2 0 0 1-2-2V16M8.5 8.75v1.5M15.5 8.75v1.5M12.25 8.75v3.75h-.9M8.75 15.25a4.75 4.75 0 0 0 6.5 0"/></svg>',
};

export const FilterIcon: IconDefinition = {
  name: 'filter',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M3.5 7h9M17.5 7h3M3.5 17h3M11.5 17h9"/><circle cx="15" cy="7" r="2.5"/><circle cx="9" cy="17" r="2.5"/></svg>',
};

export const GalleryIcon: IconDefinition = {
  name: 'gallery',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><rect x="3.5" y="4.5" width="17" height="15" rx="2"/><circle cx="8.5" cy="9.25" r="1.75"/><path d="m3.5 16.5 4-3.5 3.5 3 4.5-4.5 5 4.75"/></svg>',
};

export const GiftIcon: IconDefinition = {
  name: 'gift',
  data: '<svg viewBox="0 0 32 32" fill="none" stroke-linecap="round" stroke-linejoin="round"><rect x="4.5" y="10.5" width="23" height="5.5" rx="1"/><path d="M6.5 16v10a1.5 1.5 0 0 0 1.5 1.5h16a1.5 1.5 0 0 0 1.5-1.5V16M16 10.5c-1.3-4-3.2-6-5.4-6a3 3 0 0 0 0 6M16 10.5c1.3-4 3.2-6 5.4-6a3 3 0 0 1 0 6M16 25l-3.4-3.3a2.1 2.1 0 0 1 3-3l.4.4.4-.4a2.1 2.1 0 0 1 3 3Z"/></svg>',
};

export const HelpCircleIcon: IconDefinition = {
  name: 'help_circle',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><circle cx="12" cy="12" r="9"/><path d="M9.25 9.5a2.75 2.75 0 1 1 4.4 2.2c-1 .75-1.65 1.3-1.65 2.55"/><path stroke-width="1.4" d="M12 17h.01"/></svg>',
};

export const HistoryIcon: IconDefinition = {
  name: 'history',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M4 7.8A9 9 0 1 1 3 12M3.5 4v4h4M12 7v5l3.25 2.25"/></svg>',
};

export const IncomingCallIcon: IconDefinition = {
  name: 'incoming_call',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M8 6.2 9.4 9.5a1.3 1.3 0 0 1-.4 1.5L7.8 12a10 10 0 0 0 4.4 4.4l1-1.2a1.3 1.3 0 0 1 1.5-.4l3.3 1.4a1.3 1.3 0 0 1 .8 1.4l-.4 1.9a1.3 1.3 0 0 1-1.3 1C9.7 20.5 3.7 14.5 3.7 7.1a1.3 1.3 0 0 1 1-1.3l1.9-.4a1.3 1.3 0 0 1 1.4.8Z"/><path d="M21 3l-6.5 6.5M14.5 5v4.5H19"/></svg>',
};

export const OutgoingCallIcon: IconDefinition = {
  name: 'outgoing_call',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M8 6.2 9.4 9.5a1.3 1.3 0 0 1-.4 1.5L7.8 12a10 10 0 0 0 4.4 4.4l1-1.2a1.3 1.3 0 0 1 1.5-.4l3.3 1.4a1.3 1.3 0 0 1 .8 1.4l-.4 1.9a1.3 1.3 0 0 1-1.3 1C9.7 20.5 3.7 14.5 3.7 7.1a1.3 1.3 0 0 1 1-1.3l1.9-.4a1.3 1.3 0 0 1 1.4.8Z"/><path d="M14.5 9.5 21 3M16.5 3H21v4.5"/></svg>',
};

export const IncomingSmsIcon: IconDefinition = {
  name: 'incoming_sms',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M11 5.5H5.5a2 2 0 0 0-2 2V15a2 2 0 0 0 2 2h2.75v3.5L12 17h6.5a2 2 0 0 0 2-2v-3"/><path d="M21 3l-6.5 6.5M14.5 5v4.5H19"/></svg>',
};

export const OutgoingSmsIcon: IconDefinition = {
  name: 'outgoing_sms',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M11 5.5H5.5a2 2 0 0 0-2 2V15a2 2 0 0 0 2 2h2.75v3.5L12 17h6.5a2 2 0 0 0 2-2v-3"/><path d="M14.5 9.5 21 3M16.5 3H21v4.5"/></svg>',
};

export const InternationalIcon: IconDefinition = {
  name: 'international',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><circle cx="12" cy="12" r="9"/><ellipse cx="12" cy="12" rx="4" ry="9"/><path d="M3.6 9h16.8M3.6 15h16.8"/></svg>',
};

export const DarkModeIcon: IconDefinition = {
  name: 'dark_mode',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M20 14.2A8.6 8.6 0 0 1 9.8 4a8.6 8.6 0 1 0 10.2 10.2Z"/></svg>',
};

export const LanguageIcon: IconDefinition = {
  name: 'language',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M5 3.5h9a2 2 0 0 1 2 2v2M8.5 14.5H7l-3.5 3v-12a2 2 0 0 1 1.5-2"/><path d="M10.5 8.5h9a2 2 0 0 1 2 2V21l-3-2.5h-8a2 2 0 0 1-2-2v-6a2 2 0 0 1 2-2ZM12.75 15.75 15 10.75l2.25 5M13.5 14.25h3"/></svg>',
};

export const LoanIcon: IconDefinition = {
  name: 'loan',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M13.5 2.5H7a2 2 0 0 0-2 2v15a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2V8ZM13.5 2.5V8H19M8.5 12h7M8.5 15h7M8.5 18h4"/></svg>',
};

export const LocationIcon: IconDefinition = {
  name: 'location',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M12 21.5c4.7-4.6 7-8.3 7-11.5a7 7 0 0 0-14 0c0 3.2 2.3 6.9 7 11.5Z"/><circle cx="12" cy="10" r="2.5"/></svg>',
};

export const MailIcon: IconDefinition = {
  name: 'mail',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><rect x="2.5" y="5.5" width="19" height="13.5" rx="2"/><path d="m3 6.5 9 7 9-7"/></svg>',
};

export const NotificationIcon: IconDefinition = {
  name: 'notification',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M12 3.5a6 6 0 0 1 6 6c0 4.5 1.25 5.75 2 6.75a.5.5 0 0 1-.4.75H4.4a.5.5 0 0 1-.4-.75c.75-1 2-2.25 2-6.75a6 6 0 0 1 6-6ZM9.5 19.75a2.6 2.6 0 0 0 5 0M12 2v1.5"/></svg>',
};

export const NumberOneIcon: IconDefinition = {
  name: 'number_1',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M12 3a9 9 0 0 1 0 18H4a1 1 0 0 1-1-1v-8a9 9 0 0 1 9-9Z"/><path d="M10.25 9.5 12.25 8v8"/></svg>',
};

export const NumberTwoIcon: IconDefinition = {
  name: 'number_2',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M12 3a9 9 0 0 1 0 18H4a1 1 0 0 1-1-1v-8a9 9 0 0 1 9-9Z"/><path d="M9.75 9.9a2.25 2.25 0 0 1 4.5 0c0 1.9-4.5 3.5-4.5 6.1h4.5"/></svg>',
};

export const NumberThreeIcon: IconDefinition = {
  name: 'number_3',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M12 3a9 9 0 0 1 0 18H4a1 1 0 0 1-1-1v-8a9 9 0 0 1 9-9Z"/><path d="M9.9 8.5a2.2 2.2 0 1 1 1.6 3.3 2.3 2.3 0 1 1-1.9 3.5"/></svg>',
};

export const NumberFourIcon: IconDefinition = {
  name: 'number_4',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M12 3a9 9 0 0 1 0 18H4a1 1 0 0 1-1-1v-8a9 9 0 0 1 9-9Z"/><path d="M13.25 16V8l-4 5.75h5.5"/></svg>',
};

export const NumbersIcon: IconDefinition = {
  name: 'numbers',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M3.25 9.5 5.25 8v8"/><path d="M9 9.9a2.25 2.25 0 0 1 4.5 0c0 1.9-4.5 3.5-4.5 6.1h4.5"/><path d="M16.7 8.5a2.2 2.2 0 1 1 1.6 3.3 2.3 2.3 0 1 1-1.9 3.5"/></svg>',
};

export const PieIcon: IconDefinition = {
  name: 'pie',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M10.5 4.5a8.5 8.5 0 1 0 9 9h-9ZM14 3a7.5 7.5 0 0 1 7 7h-7Z"/></svg>',
};

export const PromocodeIcon: IconDefinition = {
  name: 'promocode',
  data: '<svg viewBox="0 0 32 32" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M5 8.5h22A1.5 1.5 0 0 1 28.5 10v3.25a2.75 2.75 0 0 0 0 5.5V22a1.5 1.5 0 0 1-1.5 1.5H5A1.5 1.5 0 0 1 3.5 22v-3.25a2.75 2.75 0 0 0 0-5.5V10A1.5 1.5 0 0 1 5 8.5ZM20 12l-7.5 8"/><circle cx="13" cy="12.75" r="1.5"/><circle cx="19.5" cy="19.25" r="1.5"/></svg>',
};

export const RefreshIcon: IconDefinition = {
  name: 'refresh',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M20.5 12A8.5 8.5 0 1 1 17.9 5.9L20.5 8.5M20.5 4v4.5H16"/></svg>',
};

export const RoamingIcon: IconDefinition = {
  name: 'roaming',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M21 12a9 9 0 1 0-9 9M12 3c-2.2 0-4 4-4 9s1.8 9 4 9M12 3c2.2 0 4 4 4 9M3.6 9h16.8M3.6 15H11"/><path d="M14.5 21.5v-2M17.5 21.5v-4.5M20.5 21.5v-7"/></svg>',
};

export const SafetyIcon: IconDefinition = {
  name: 'safety',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M12 2.75c2.5 1.7 5 2.5 7.5 2.6v5.9c0 4.6-2.7 8-7.5 10-4.8-2-7.5-5.4-7.5-10v-5.9c2.5-.1 5-.9 7.5-2.6ZM8.5 12l2.5 2.5 4.5-5"/></svg>',
};

export const SecurityIcon: IconDefinition = {
  name: 'security',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><rect x="4.5" y="10.5" width="15" height="10.5" rx="2"/><path d="M7.5 10.5V7.5a4.5 4.5 0 0 1 9 0v3M12 14.75v2"/></svg>',
};

export const SendIcon: IconDefinition = {
  name: 'send',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M4.3 4.1 21 12 4.3 19.9l2.4-7.9ZM6.7 12H21"/></svg>',
};

export const ServicesIcon: IconDefinition = {
  name: 'services',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><rect x="3.5" y="3.5" width="7" height="7" rx="1.5"/><rect x="3.5" y="13.5" width="7" height="7" rx="1.5"/><rect x="13.5" y="13.5" width="7" height="7" rx="1.5"/><path d="M17 3.5v7M13.5 7h7"/></svg>',
};

export const SettingsIcon: IconDefinition = {
  name: 'settings',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M9.74 5.17 9.93 2.73a9.5 9.5 0 0 1 4.14 0l.19 2.44a7.2 7.2 0 0 1 .97.4l1.86-1.59a9.5 9.5 0 0 1 2.93 2.93l-1.59 1.86a7.2 7.2 0 0 1 .4.97l2.44.19a9.5 9.5 0 0 1 0 4.14l-2.44.19a7.2 7.2 0 0 1-.4.97l1.59 1.86a9.5 9.5 0 0 1-2.93 2.93l-1.86-1.59a7.2 7.2 0 0 1-.97.4l-.19 2.44a9.5 9.5 0 0 1-4.14 0l-.19-2.44a7.2 7.2 0 0 1-.97-.4l-1.86 1.59a9.5 9.5 0 0 1-2.93-2.93l1.59-1.86a7.2 7.2 0 0 1-.4-.97l-2.44-.19a9.5 9.5 0 0 1 0-4.14l2.44-.19a7.2 7.2 0 0 1 .4-.97L3.98 6.91a9.5 9.5 0 0 1 2.93-2.93l1.86 1.59a7.2 7.2 0 0 1 .97-.4Z"/><circle cx="12" cy="12" r="3.25"/></svg>',
};

export const ShakePhoneLightIcon: IconDefinition = {
  name: 'shake_phone_light',
  data: '<svg viewBox="0 0 64 64" fill="none" stroke-width="2.5" stroke-linecap="round" stroke-linejoin="round"><g transform="rotate(-12 32 32)"><rect x="21.5" y="10.5" width="21" height="43" rx="4"/><path d="M29.5 47.5h5M28 15h8"/></g><path d="M14 17.5a24 24 0 0 0-2.5 12M7 20a28 28 0 0 0-1.5 7.5M50 46.5a24 24 0 0 0 2.5-12M57 44a28 28 0 0 0 1.5-7.5"/></svg>',
};

export const SimIcon: IconDefinition = {
  name: 'sim',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M6.5 2.5h6.7a2 2 0 0 1 1.4.6l4.3 4.3a2 2 0 0 1 .6 1.4v10.7a2 2 0 0 1-2 2h-11a2 2 0 0 1-2-2v-15a2 2 0 0 1 2-2Z"/><rect x="7.5" y="11" width="9" height="7" rx="1.25"/><path d="M12 11v7M7.5 14.5h9"/></svg>',
};

export const SimChangeIcon: IconDefinition = {
  name: 'sim_change',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M4.5 8V4.5a2 2 0 0 1 2-2h6.7a2 2 0 0 1 1.4.6l4.3 4.3a2 2 0 0 1 .6 1.4V10M4.5 16.5v3a2 2 0 0 0 2 2h11a2 2 0 0 0 2-2V18M2.5 12h12M11.5 9.25 14.5 12M21.5 14.5h-12M12.5 17.25l-3-2.75"/></svg>',
};

export const TopUpIcon: IconDefinition = {
  name: 'top_up',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M19.5 8.5V7a2 2 0 0 0-2-2h-13a2 2 0 0 0-2 2v10.5a2 2 0 0 0 2 2H11M2.5 8.5h17a2 2 0 0 1 2 2v1M17.5 14.5v7M14 18h7"/></svg>',
};

/** The infinity sign, under the name that the operator's templates use for it. */
export const UnlimitedLightIcon: IconDefinition = {
  name: 'unlimited_light',
  data: UnlimitedIcon.data,
};

export const SearchIcon: IconDefinition = {
  name: 'search',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><circle cx="10.5" cy="10.5" r="7"/><path d="m15.75 15.75 5 5"/></svg>',
};

export const WarningIcon: IconDefinition = {
  name: 'warning',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M10.7 4.25a1.5 1.5 0 0 1 2.6 0l7.9 13.75a1.5 1.5 0 0 1-1.3 2.25H4.1A1.5 1.5 0 0 1 2.8 18Z"/><path d="M12 9.5v4.25M12 16.75v.01"/></svg>',
};
