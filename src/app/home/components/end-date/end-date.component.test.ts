import { TestBed } from '@angular/core/testing';
import { UNKNOWN_PACKAGE } from '../../../diagnostics/services/package-state';
import { EndDateComponent } from './end-date.component';

const info = { ...UNKNOWN_PACKAGE, message: 'renews', additionalMessage: 'still active' };

describe('EndDateComponent', () => {
  it.each([
    ['an active package', { ...info, isActive: true }, '', 'renews'],
    ['a package near its end', { ...info, isFewDaysBeforeExpiration: true }, '', 'still active'],
    ['an inactive package', info, '', ''],
    ['a contract', UNKNOWN_PACKAGE, '1 February', '1 February'],
    ['a contract with a year of service', { ...info, isActive: true }, '1 February', 'renews'],
  ])('tells of %s', (_, ppmInfo, popEndDateInfo, text) => {
    const fixture = TestBed.createComponent(EndDateComponent);
    fixture.componentRef.setInput('ppmInfo', ppmInfo);
    fixture.componentRef.setInput('popEndDateInfo', popEndDateInfo);
    fixture.detectChanges();
    expect(fixture.nativeElement.textContent.trim()).toBe(text);
  });
});
