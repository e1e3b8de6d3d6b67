/*
 * Turns the dates in an add-on's characteristics into a sentence about its end, plus two values
 * for sorting and marking it. `read` picks the date and has `dayOf` sort it into today, tomorrow
 * or later by asking the expiration pipe. That day then selects the sentence: from the wordings
 * service when the add-on has a fixed end, from the translations when just its payment cycle ends.
 */
import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { parseMoment } from '../../core/common/dates';
import { formatInKyiv } from '../../core/common/kyiv-time';
import { fillText } from '../../core/common/placeholders';
import { WordingService } from '../../core/settings/wording.service';
import { ServiceGroup } from '../../core/tables/addon';
import { AddonCharacteristics } from '../../core/tables/addon-item';
import { LinkKey } from '../../core/tables/link-key';
import { ExpirationPipe } from '../../shell/counters/expiration.pipe';

type EndDay = ServiceGroup.TODAY | ServiceGroup.TOMORROW | ServiceGroup.TILL;

/** When an add-on ends or has to be paid for again. */
export interface AddonEnd {
  /** Empty for none. */
  readonly endDate: string;
  /**
   * True for an end today or tomorrow, false for a later one, and absent when there is no end to
   * tell.
   */
  readonly isExpiredSoon?: boolean;
  /**
   * 99 for an end today or tomorrow, 98 for a later one.
   */
  readonly priorityByStatus?: number;
}

const NONE: AddonEnd = { endDate: '' };

/**
 * Today and tomorrow fill in just the time, while a later end needs the full date.
 */
const wordings = {
  [ServiceGroup.TODAY]: { key: LinkKey.EXPIRED_TODAY, format: 'HH:mm' },
  [ServiceGroup.TOMORROW]: { key: LinkKey.EXPIRED_TOMORROW, format: 'HH:mm' },
  [ServiceGroup.TILL]: { key: LinkKey.ACTIVE_TILL, format: 'dd.MM.yyyy HH:mm' },
} as const;

const payments = {
  [ServiceGroup.TODAY]: 'addons.cycle-end-date.expired-today',
  [ServiceGroup.TOMORROW]: 'addons.cycle-end-date.expired-tomorrow',
  [ServiceGroup.TILL]: 'addons.cycle-end-date.till',
} as const;

/** Tells the end of an add-on in words and in Kyiv time, wherever the phone is. */
@Service()
export class AddonEndDateService {
  private readonly expiration = inject(ExpirationPipe);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  /**
   * `dateTo` wins over `cycleEndDate`, and the choice also decides the kind of sentence. With both
   * set, the add-on is told to end, not to be paid for again.
   */
  read({ dateTo, cycleEndDate }: AddonCharacteristics): AddonEnd {
    const date = dateTo || cycleEndDate;
    // A missing or unreadable date stops here, so that no invalid moment reaches the pipe or the
    // formatter.
    if (!date || Number.isNaN(parseMoment(date).getTime())) return NONE;
    const day = this.dayOf(date);
    const isExpiredSoon = day !== ServiceGroup.TILL;
    return {
      endDate: dateTo ? this.endText(date, day) : this.paymentText(date, day),
      isExpiredSoon,
      priorityByStatus: isExpiredSoon ? 99 : 98,
    };
  }

  /**
   * The order of the two questions matters: a date that passes both counts as today. One that
   * passes neither falls to `TILL`.
   */
  private dayOf(date: string): EndDay {
    if (this.expiration.transform(date, 1, true)) return ServiceGroup.TODAY;
    return this.expiration.transform(date, 2, true) ? ServiceGroup.TOMORROW : ServiceGroup.TILL;
  }

  private endText(date: string, day: EndDay): string {
    const { key, format } = wordings[day];
    return fillText(this.wording.getWording(key).link, { time: formatInKyiv(date, format) });
  }

  private paymentText(date: string, day: EndDay): string {
    return this.translate.instant(payments[day], { date: formatInKyiv(date) });
  }
}
