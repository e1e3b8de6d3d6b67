import { DeleteIcon, PaymentIcon, UserIcon } from './first-icons';
import { IconDefinition } from './icon-definition';

export { DeleteIcon, PaymentIcon, UserIcon };

export const AddUserIcon: IconDefinition = {
  name: 'add_user',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><circle cx="9.5" cy="8.5" r="4"/><path d="M2.5 20c0-3.4 3-5.5 7-5.5s7 2.1 7 5.5M18.5 4.5v6M15.5 7.5h6"/></svg>',
};

export const CameraIcon: IconDefinition = {
  name: 'camera',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="M4.5 6.5h3l1.2-1.6a1 1 0 0 1 .8-.4h5a1 1 0 0 1 .8.4l1.2 1.6h3a2 2 0 0 1 2 2v9a2 2 0 0 1-2 2h-15a2 2 0 0 1-2-2v-9a2 2 0 0 1 2-2Z"/><circle cx="12" cy="12.75" r="3.75"/></svg>',
};

export const CheckIcon: IconDefinition = {
  name: 'check',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="m4.5 12.5 5 5 10-11"/></svg>',
};

export const ChevronRightIcon: IconDefinition = {
  name: 'chevron_right',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><path d="m9 5 7 7-7 7"/></svg>',
};

export const CloseOutlinedIcon: IconDefinition = {
  name: 'close_outlined',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><circle cx="12" cy="12" r="9"/><path d="m8.75 8.75 6.5 6.5M15.25 8.75l-6.5 6.5"/></svg>',
};

export const CloseIcon: IconDefinition = {
  name: 'close',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-width="1.08375" stroke-linecap="round" stroke-linejoin="round"><path d="m5.5 5.5 13 13M18.5 5.5l-13 13"/></svg>',
};

export const ErrorIcon: IconDefinition = {
  name: 'error',
  data: '<svg viewBox="0 0 24 24" fill="none" overflow="hidden"><path fill="#fff" fill-rule="evenodd" d="M10.27 3.5a2 2 0 0 1 3.46 0l7.94 13.75a2 2 0 0 1-1.74 3H4.07a2 2 0 0 1-1.74-3ZM12 7.75a1 1 0 0 0-1 1v4.5a1 1 0 0 0 2 0v-4.5a1 1 0 0 0-1-1Zm0 7.4a1.15 1.15 0 1 0 0 2.3 1.15 1.15 0 0 0 0-2.3Z"/></svg>',
};

export const LikeIcon: IconDefinition = {
  name: 'like',
  data: '<svg viewBox="0 0 36 36" fill="none" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round"><path d="M18 30.6 6.3 18.9A7.53 7.53 0 0 1 16.95 8.25L18 9.3l1.05-1.05A7.53 7.53 0 0 1 29.7 18.9Z"/></svg>',
};

export const NeutralIcon: IconDefinition = {
  name: 'neutral',
  data: '<svg viewBox="0 0 24 24" fill="none"><path fill="#fff" fill-rule="evenodd" d="M12 2a10 10 0 1 0 0 20 10 10 0 0 0 0-20Zm0 4.25a1.25 1.25 0 1 1 0 2.5 1.25 1.25 0 0 1 0-2.5Zm0 4a1 1 0 0 1 1 1v5.5a1 1 0 0 1-2 0v-5.5a1 1 0 0 1 1-1Z"/></svg>',
};

export const PlansIcon: IconDefinition = {
  name: 'plans',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-linecap="round" stroke-linejoin="round"><rect x="6.5" y="2.5" width="11" height="19" rx="2"/><path d="M9.5 7h5M9.5 10h5M9.5 13h3M11 18.75h2"/></svg>',
};

export const ShareIcon: IconDefinition = {
  name: 'share',
  data: '<svg viewBox="0 0 34 28" fill="none"><path fill="#fff" fill-rule="evenodd" d="M20.9 1.2A1.25 1.25 0 0 0 18.75 2.1V7.6C9.5 8.1 2.1 14.2 1 24.6A1.25 1.25 0 0 0 3.15 25.6C7.2 21.5 12.4 19.6 18.75 19.5V25.2A1.25 1.25 0 0 0 20.9 26.1L32.5 14.55A1.25 1.25 0 0 0 32.5 12.75ZM20.25 3.35 30.6 13.65 20.25 23.95V18.75A.75.75 0 0 0 19.5 18C13 18 7.3 19.6 2.9 23.1C4.5 14.3 11.1 9.1 19.5 9.05A.75.75 0 0 0 20.25 8.3Z"/></svg>',
};

export const SuccessIcon: IconDefinition = {
  name: 'success',
  data: '<svg viewBox="0 0 24 24" fill="none"><path fill="#fff" fill-rule="evenodd" d="M12 2a10 10 0 1 0 0 20 10 10 0 0 0 0-20ZM8.27 11.73L10.67 14.13L15.8 8.56A.95 .95 0 0 1 17.2 9.84L11.4 16.14A.95 .95 0 0 1 10.03 16.17L6.93 13.07A.95 .95 0 0 1 8.27 11.73Z"/></svg>',
};

export const UnlimitedIcon: IconDefinition = {
  name: 'unlimited',
  data: '<svg viewBox="0 0 24 24" fill="none" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"><path d="M12 12c-2-2.7-3.8-4.25-6-4.25a4.25 4.25 0 0 0 0 8.5c2.2 0 4-1.55 6-4.25s3.8-4.25 6-4.25a4.25 4.25 0 0 1 0 8.5c-2.2 0-4-1.55-6-4.25Z"/></svg>',
};

/** The whole kit set by name. A component imports the single icons that it draws instead. */
export const KitIcons = {
  add_user: AddUserIcon,
  camera: CameraIcon,
  check: CheckIcon,
  chevron_right: ChevronRightIcon,
  close: CloseIcon,
  close_outlined: CloseOutlinedIcon,
  delete: DeleteIcon,
  error: ErrorIcon,
  like: LikeIcon,
  neutral: NeutralIcon,
  payment: PaymentIcon,
  plans: PlansIcon,
  share: ShareIcon,
  success: SuccessIcon,
  unlimited: UnlimitedIcon,
  user: UserIcon,
} satisfies Record<string, IconDefinition>;
