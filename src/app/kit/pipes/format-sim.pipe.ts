import { Pipe, PipeTransform } from '@angular/core';
import { maskDigits } from '../input/digit-mask';

const SERIAL_MASK = '00000 00000 00000 0000';

/** Shows the serial number of a SIM card as it is printed on it. */
@Pipe({ name: 'formatSim' })
export class FormatSimPipe implements PipeTransform {
  transform(serial: string | null | undefined): string {
    return maskDigits(serial ?? '', SERIAL_MASK);
  }
}
