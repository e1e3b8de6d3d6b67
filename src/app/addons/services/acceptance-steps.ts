import { Question } from '../../core/common/question-drawer.service';
import { ConfirmationCost, ConfirmationStep } from '../../core/tables/confirmation-step';
import { LinkEntry } from '../../core/tables/link-key';

const WARNING_ICON = 'warning_hi_light';
const QUESTION_ICON = 'info_hi_light';

/**
 * Says why something cannot be ordered. With `hasTopUp` it offers a top-up that helps. Texts may hold markup.
 */
export function warning(title: string, description: string, hasTopUp = false): Question {
  const step = {
    icon: WARNING_ICON,
    title,
    description,
    primaryBtn: hasTopUp ? 'buttons.top-up' : '',
    secondaryBtn: 'buttons.ok',
  };
  return { confirmationProperties: [step], isDismissible: true };
}

/** A question whose primary button, named here, only closes the drawer. */
export function offer(
  { name, link }: LinkEntry,
  primaryBtn: string,
  costs?: readonly ConfirmationCost[],
): Question {
  const step = {
    icon: QUESTION_ICON,
    title: name,
    description: link,
    costs,
    primaryBtn,
    secondaryBtn: 'buttons.cancel',
  };
  return { confirmationProperties: [step], isDismissible: true };
}

/** The final question, and the success of what it orders. */
export function orderSteps(
  question: Partial<ConfirmationStep>,
  success: LinkEntry,
  animation: string,
): ConfirmationStep[] {
  return [
    {
      icon: QUESTION_ICON,
      primaryBtn: 'buttons.ok',
      secondaryBtn: 'buttons.cancel',
      isStepper: true,
      ...question,
    },
    {
      icon: animation,
      isJson: true,
      title: success.name,
      description: success.link,
      secondaryBtn: 'buttons.ok',
      isProcessing: true,
    },
  ];
}
