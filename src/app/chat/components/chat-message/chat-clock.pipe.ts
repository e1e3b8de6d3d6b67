import { Pipe, PipeTransform } from '@angular/core';

/** The phone's own hours and minutes. */
@Pipe({ name: 'chatClock' })
export class ChatClockPipe implements PipeTransform {
  transform(moment: number): string {
    const date = new Date(moment);
    return [date.getHours(), date.getMinutes()].map((part) => String(part).padStart(2, '0')).join(':');
  }
}
