import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  DateParams,
  dateParams,
  getCacheDateTime,
  getCacheToNextDayTime,
  getNextMonthFirstDay,
  parseDay,
  parseMoment,
} from './dates';
import { convertLocalTimeToKyiv, isKyivTimezone, kyivTimezone } from './kyiv-time';
import {
  characteristicToObject,
  filterItemsByKey,
  findItemByKey,
  orderPhones,
  sortByKey,
  split,
} from './lists';
import { generateNotificationId, roundNumber } from './numbers';
import { getFormatPhone, phoneWithCountryCode, substrPhoneNumber } from './phone-number';
import { isValidJSONString, toCamelCase } from './texts';

const SMALL_SCREEN_HEIGHT = 620;

/** The rules that every feature shares. All but the translated dates are plain functions of this folder. */
@Service()
export class CommonService {
  static readonly isValidJSONString = isValidJSONString;

  /** Minutes. */
  readonly cache = { cacheAliveDefault: 2 } as const;

  readonly substrPhoneNumber = substrPhoneNumber;
  readonly getFormatPhone = getFormatPhone;
  readonly phoneWithCountryCode = phoneWithCountryCode;

  readonly characteristicToObject = characteristicToObject;
  readonly findItemByKey = findItemByKey;
  readonly filterItemsByKey = filterItemsByKey;
  readonly sortByKey = sortByKey;
  readonly orderPhones = orderPhones;
  readonly split = split;

  readonly generateNotificationId = generateNotificationId;
  readonly roundNumber = roundNumber;
  readonly toCamelCase = toCamelCase;

  readonly getNextMonthFirstDay = getNextMonthFirstDay;
  readonly getCacheDateTime = getCacheDateTime;
  readonly getCacheToNextDayTime = getCacheToNextDayTime;
  readonly convertLocalTimeToKyiv = convertLocalTimeToKyiv;

  private readonly translate = inject(TranslateService);

  get uuid(): string {
    return crypto.randomUUID();
  }

  get isKyivTimezone(): boolean {
    return isKyivTimezone();
  }

  get kyivTimezone(): string {
    return kyivTimezone();
  }

  /** How far floating buttons stay from the bottom. */
  get floatButtonOffset(): string {
    return window.innerHeight <= SMALL_SCREEN_HEIGHT ? '30%' : '210px';
  }

  /** The pieces of a moment, or of a "dd.MM.yyyy" text, with the month in the language of the app. */
  getDateParams(value: Date | string | number, isDate?: true): DateParams & { translateDate: string };
  getDateParams(value: string, isDate?: boolean): DateParams & { translateDate: string };
  getDateParams(value: Date | string | number, isDate = false): DateParams & { translateDate: string } {
    const params = dateParams(isDate ? parseMoment(value) : parseDay(String(value)));
    const month: string = this.translate.instant(`months.${params.full}`);
    return { ...params, translateDate: `${month} ${params.year}` };
  }
}
