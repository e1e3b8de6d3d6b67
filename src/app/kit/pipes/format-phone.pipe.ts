import { Injectable, Pipe, PipeTransform } from '@angular/core';
import { maskDigits } from '../input/digit-mask';

const NATIONAL_LENGTH = 9;
const NATIONAL_MASK = '000 000 00 00';

/** Shows a stored number as people write it: "380671234567" and "671234567" both become "067 123 45 67". Services inject it too. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'formatPhone' })
export class FormatPhonePipe implements PipeTransform {
  transform<T extends string | null | undefined>(phone: T): T | string {
    if (typeof phone !== 'string' || phone.length < NATIONAL_LENGTH) return phone;
    return this.transformPhone(
      phone.length === NATIONAL_LENGTH ? `0${phone}` : phone.slice(-NATIONAL_LENGTH - 1),
    );
  }

  /** For the middle of a text: the number stays on one line. */
  inText(phone: string | null | undefined): string {
    return (this.transform(phone) ?? '').replaceAll(' ', '\u00a0');
  }

  transformPhone(phone: string): string {
    return maskDigits(phone, NATIONAL_MASK);
  }
}
