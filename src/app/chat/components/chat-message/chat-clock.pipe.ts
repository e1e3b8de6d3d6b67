import { Pipe, PipeTransform } from '@angular/core';

/** Hours and minutes by the phone's clock. */
@Pipe({ name: 'chatClock' })
export class ChatClockPipe implements PipeTransform {
  transform(moment: number): string {
    const date = new Date(moment);
    return [date.getHours(), date.getMinutes()].map((part) => String(part).padStart(2, '0')).join(':');
  }
}
