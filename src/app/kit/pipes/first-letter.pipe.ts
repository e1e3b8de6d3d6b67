import { Pipe, PipeTransform } from '@angular/core';

const MOST_INITIALS = 2;

/** The initials of a name, for an avatar. */
@Pipe({ name: 'firstLetter' })
export class FirstLetterPipe implements PipeTransform {
  transform<T extends string | null | undefined>(name: T): T | string {
    if (!name) return name;
    const letters = name
      .trim()
      .split(' ')
      .map(([letter = '']) => letter)
      .filter(Boolean);
    return letters.slice(0, MOST_INITIALS).join('').toUpperCase();
  }
}
