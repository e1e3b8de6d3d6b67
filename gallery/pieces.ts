import { Type } from '@angular/core';
import { RkAccordionComponent } from '../src/app/kit/accordion/rk-accordion.component';
import { RkActionItemComponent } from '../src/app/kit/action-item/rk-action-item.component';
import { RkAvatarComponent } from '../src/app/kit/avatar/rk-avatar.component';
import { RkBubbleComponent } from '../src/app/kit/bubble/rk-bubble.component';
import { RkBadgeComponent } from '../src/app/kit/button/rk-badge.component';
import { RkButtonComponent } from '../src/app/kit/button/rk-button.component';
import { RkCornerIconButtonComponent } from '../src/app/kit/button/rk-corner-icon-button.component';
import { RkIconButtonComponent } from '../src/app/kit/button/rk-icon-button.component';
import { RkConfirmationCardComponent } from '../src/app/kit/confirmation-card/rk-confirmation-card.component';
import { RkDashboardCardComponent } from '../src/app/kit/dashboard-card/rk-dashboard-card.component';
import { RkEmptyPageComponent } from '../src/app/kit/empty-page/rk-empty-page.component';
import { RkGroupItemComponent } from '../src/app/kit/group-item/rk-group-item.component';
import { RkIconComponent } from '../src/app/kit/icons/rk-icon.component';
import { RkImageComponent } from '../src/app/kit/image/rk-image.component';
import { RkLabelComponent } from '../src/app/kit/label/rk-label.component';
import { RkActionCardComponent } from '../src/app/kit/layout/rk-action-card.component';
import { RkSeparatorComponent } from '../src/app/kit/layout/rk-separator.component';
import { RkSkeletonComponent } from '../src/app/kit/layout/rk-skeleton.component';
import { RkStickyWrapperComponent } from '../src/app/kit/layout/rk-sticky-wrapper.component';
import { RkLinkCardComponent } from '../src/app/kit/link-card/rk-link-card.component';
import { RkListItemComponent } from '../src/app/kit/list-item/rk-list-item.component';
import { RkLottieComponent } from '../src/app/kit/lottie/rk-lottie.component';
import { RkNotifyCardComponent } from '../src/app/kit/notify-card/rk-notify-card.component';
import { RkNuboComponent } from '../src/app/kit/nubo/rk-nubo.component';
import { RkOutlinedInputComponent } from '../src/app/kit/outlined-input/rk-outlined-input.component';
import { RkProgressBarComponent } from '../src/app/kit/progress-bar/rk-progress-bar.component';
import { RkRadioComponent } from '../src/app/kit/radio/rk-radio.component';
import { RkRefillInputComponent } from '../src/app/kit/refill-input/rk-refill-input.component';
import { RkSegmentComponent } from '../src/app/kit/segment/rk-segment.component';
import { RkSelectableButtonComponent } from '../src/app/kit/selectable-button/rk-selectable-button.component';
import { RkSideNuboComponent } from '../src/app/kit/side-nubo/rk-side-nubo.component';
import { RkSignatureComponent } from '../src/app/kit/signature/rk-signature.component';
import { RkSpinnerComponent } from '../src/app/kit/spinner/rk-spinner.component';
import { RkStepperComponent } from '../src/app/kit/stepper/rk-stepper.component';
import { RkStoryCardComponent } from '../src/app/kit/story-card/rk-story-card.component';
import { RkTextAreaComponent } from '../src/app/kit/text-area/rk-text-area.component';
import { RkToasterComponent } from '../src/app/kit/toaster/rk-toaster.component';
import { RkToggleComponent } from '../src/app/kit/toggle/rk-toggle.component';
import { RkTrayCardComponent } from '../src/app/kit/tray-card/rk-tray-card.component';
import { RkWheelPickerComponent } from '../src/app/kit/wheel-picker/rk-wheel-picker.component';

/** A component of the kit as the workbench first shows it. */
export interface Piece {
  readonly component: Type<unknown>;
  /** Variants that are not part of the component's selector. */
  readonly variants?: readonly string[];
  readonly inputs?: Readonly<Record<string, unknown>>;
  readonly content?: string;
  /** The height of the frame, for components that fill the room they get. */
  readonly height?: number;
}

const title = 'Роумінг у Європі';
const content = 'Інтернет працює <b>добре</b>';
const coloured = ['rk-accent', 'rk-primary', 'rk-secondary'];
const options = ['січень', 'лютий', 'березень'].map((text) => ({ text }));

export const pieces: readonly Piece[] = [
  { component: RkButtonComponent, inputs: { disabled: false }, content: 'Поповнити' },
  {
    component: RkIconButtonComponent,
    inputs: { iconName: 'close', disabled: false, 'aria-label': 'Закрити' },
  },
  {
    component: RkCornerIconButtonComponent,
    inputs: { iconName: 'close', isButtonVisible: true, 'aria-label': 'Закрити' },
    content: 'Вміст',
  },
  { component: RkBadgeComponent, variants: ['rk-circle'], content: '3' },
  { component: RkIconComponent, inputs: { name: 'user' } },
  { component: RkImageComponent, inputs: { name: 'sms_hi_light' } },
  { component: RkLottieComponent, inputs: { path: '/assets/jsons/confetti.json' }, height: 200 },
  { component: RkSpinnerComponent },
  { component: RkOutlinedInputComponent, inputs: { label: 'Номер телефону' } },
  { component: RkTextAreaComponent, inputs: { placeholder: 'Ваш відгук' } },
  { component: RkRefillInputComponent, inputs: { label: 'грн' } },
  { component: RkToggleComponent, inputs: { 'aria-label': 'Сповіщення' } },
  { component: RkRadioComponent, inputs: { disabled: false }, content: 'Власник' },
  { component: RkSegmentComponent, inputs: { segments: ['PDF', 'Excel'] } },
  { component: RkStepperComponent, inputs: { steps: [{ name: 'Період' }, { name: 'Формат' }] } },
  {
    component: RkBubbleComponent,
    inputs: { inputItems: [{ name: 'Усі', isActive: true }, { name: 'Дім' }] },
  },
  {
    component: RkAccordionComponent,
    variants: ['rk-raised', 'rk-flat'],
    inputs: { headerText: title, paragraphs: [{ title, content }] },
  },
  { component: RkLabelComponent, inputs: { title }, content: 'Тариф для всієї родини' },
  { component: RkProgressBarComponent, inputs: { percentage: 40 } },
  { component: RkSeparatorComponent, inputs: { title: 'або' } },
  { component: RkSkeletonComponent, height: 24 },
  { component: RkStickyWrapperComponent },
  { component: RkActionCardComponent, variants: ['rk-fill'], inputs: { title, iconName: 'user' } },
  { component: RkActionItemComponent, inputs: { title, description: content, iconName: 'user' } },
  { component: RkAvatarComponent, inputs: { name: 'Олена Коваль' } },
  { component: RkListItemComponent, inputs: { title } },
  { component: RkGroupItemComponent, inputs: { groupTitle: 'Мої номери', listItems: [{ title }] } },
  { component: RkLinkCardComponent, inputs: { title, src: 'user' } },
  { component: RkDashboardCardComponent, variants: ['rk-accent'], inputs: { content, iconName: 'plans' } },
  { component: RkNotifyCardComponent, variants: coloured, inputs: { title, content, isClosable: true } },
  { component: RkTrayCardComponent, inputs: { title, subtitle: '067 123 45 67' } },
  { component: RkEmptyPageComponent, inputs: { title: 'Нічого не знайдено', message: content } },
  {
    component: RkConfirmationCardComponent,
    inputs: { title, description: content, imagesRoot: ['info_hi_light'], submitBtnText: 'Підключити' },
  },
  { component: RkToasterComponent, inputs: { type: 'success', content } },
  { component: RkSignatureComponent, inputs: { signaturePlaceholder: 'Поставте підпис тут' } },
  {
    component: RkWheelPickerComponent,
    inputs: { columns: [{ name: 'month', options }], buttonConfirmText: 'Готово' },
  },
  { component: RkNuboComponent, inputs: { animationOptions: { state: 'wink', loop: true } }, height: 200 },
  { component: RkSideNuboComponent, inputs: { description: content } },
  { component: RkSelectableButtonComponent, inputs: { text: 'Київ', icon: 'check', state: 'success' } },
  {
    component: RkStoryCardComponent,
    inputs: { title, icon: 'assets/images/others/storiesDefault.webp', isRead: false },
  },
];
