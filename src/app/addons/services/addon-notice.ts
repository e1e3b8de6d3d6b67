import { roundNumber } from '../../core/common/numbers';
import { fillHtml } from '../../core/common/placeholders';
import { ServiceGroup, ServiceState } from '../../core/tables/addon';
import { AddonInclusion, AddonItem } from '../../core/tables/addon-item';
import { AddonServices } from '../../core/tables/addon-services';
import { LinkEntry } from '../../core/tables/link-key';
import { ServiceActionState } from '../../core/tables/service-order';

/** What needs attention before anything else. Texts may hold markup. */
export interface AddonNotice {
  readonly icon: 'roaming' | 'services';
  readonly title: string;
  readonly text: string;
  /** Hryvnias that are missing. */
  readonly cost?: number;
  readonly mirrorState?: ServiceGroup.TOP_UP_SERVICE | ServiceGroup.REACTIVATE_SERVICE;
}

/** The add-on without which this one cannot be ordered, unless the number has it. */
export function findMissingInclusion(
  { inclusions, qualificationItemResult }: AddonItem,
  services: AddonServices | null,
): (AddonInclusion & { readonly isComing: boolean }) | undefined {
  // the add-ons of the number are not loaded, so nothing is known to be missing
  if (!services || qualificationItemResult === ServiceState.ACTIVE) return undefined;
  const inclusion = inclusions?.find(({ category }) => !category);
  const own = services.myServices.find(({ id }) => id === inclusion?.id);
  const isComing = own?.process === ServiceActionState.ACTIVATION;
  return inclusion && (!own || isComing) ? { ...inclusion, isComing } : undefined;
}

/** `balance` is the money that may pay for the add-on; `wordings` tell of an inclusion. */
export function toNotice(
  addon: AddonItem,
  balance: number,
  inclusion: ReturnType<typeof findMissingInclusion>,
  wordings: { readonly missing: LinkEntry; readonly coming: LinkEntry },
): AddonNotice | null {
  const { ultra, warning, price, process } = addon;
  if (inclusion) {
    const { name, link } = inclusion.isComing ? wordings.coming : wordings.missing;
    return { icon: 'services', title: name, text: fillHtml(link, { name: inclusion.name }) };
  }
  // the add-on is on its way back
  if (process) return null;
  if (ultra) {
    // a top-up pays the debt first, and only the rest is for the add-on
    const debt = balance < 0 ? -balance : 0;
    const cost = Math.ceil(roundNumber(Number(ultra.price) + debt)) || undefined;
    return { icon: 'services', title: ultra.name ?? '', text: ultra.description ?? '', cost };
  }
  if (!warning) return null;
  const missing = price.oneTime.value - balance;
  const isShort = missing > 0;
  return {
    icon: 'roaming',
    title: warning.title,
    text: warning.description,
    cost: isShort ? missing : undefined,
    mirrorState: isShort ? ServiceGroup.TOP_UP_SERVICE : ServiceGroup.REACTIVATE_SERVICE,
  };
}
