/*
 * Pushes markup through keepHarmlessStyles and then through Angular's own HTML sanitising, and
 * compares the resulting string. The empty `class=""` in the expected values is what remains of
 * the temporary `styled-0` class after its removal.
 */
import { SecurityContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DomSanitizer } from '@angular/platform-browser';
import { keepHarmlessStyles } from './contract-styles';

describe('keepHarmlessStyles', () => {
  // Angular warns about everything that it has removed
  beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue());
  afterEach(() => vi.restoreAllMocks());

  it.each([
    ['<p style="text-align: center">A</p>', '<p class="" style="text-align: center;">A</p>'],
    ['<p class="hidden" style="width: 50%">A</p>', '<p class="hidden" style="width: 50%;">A</p>'],
    ['<p style="position: fixed; color: black; background: url(//x.example)">A</p>', '<p class="">A</p>'],
    [
      '<p onclick="x()" style="font-weight: bold">A<script>x()</script></p>',
      '<p class="" style="font-weight: bold;">A</p>',
    ],
    ['<iframe src="//x.example" style="width: 100%"></iframe><b>A</b>', '<b>A</b>'],
  ])('makes of %s', (markup, expected) => {
    const sanitizer = TestBed.inject(DomSanitizer);
    // Sanitising a value that is already marked as HTML only unwraps it to a string, so the copied
    // styles survive this second pass.
    expect(sanitizer.sanitize(SecurityContext.HTML, keepHarmlessStyles(markup, sanitizer))).toBe(expected);
  });
});
