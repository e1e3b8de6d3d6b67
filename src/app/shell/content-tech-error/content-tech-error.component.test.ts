/*
 * Plays a load that fails again and again: `fail` throws the error view away and builds a new one,
 * as if the page had come back with another error. What is checked is therefore the lock that
 * outlives the view, separately for each `requestName`. `loadAgain` counts the tries that really
 * went out.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ContentTechScreenService } from '../../core/middleware/content-tech-screen.service';
import { WordingService } from '../../core/settings/wording.service';
import { MwProfile } from '../../core/tables/mw-profile';
import { ContentTechErrorComponent } from './content-tech-error.component';

describe('ContentTechErrorComponent', () => {
  const loadAgain = vi.fn();
  let fixture: ComponentFixture<ContentTechErrorComponent>;

  const fail = (profile: MwProfile = MwProfile.SERVICES) => {
    fixture?.destroy();
    fixture = TestBed.createComponent(ContentTechErrorComponent);
    fixture.componentRef.setInput('requestName', profile);
    fixture.detectChanges();
  };
  const button = (): HTMLButtonElement => fixture.nativeElement.querySelector('button');
  const countdown = () => fixture.nativeElement.querySelector('.countdown')?.textContent.trim() ?? '';
  const wait = (milliseconds: number) => {
    vi.advanceTimersByTime(milliseconds);
    fixture.detectChanges();
  };

  beforeEach(() => {
    vi.useFakeTimers();
    localStorage.clear();
    loadAgain.mockClear();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: WordingService, useValue: { getWording: () => ({ name: 'failed', link: 'again' }) } },
      ],
    });
    TestBed.inject(ContentTechScreenService).getHandleRefresh().subscribe(loadAgain);
  });
  afterEach(() => vi.useRealTimers());

  it('locks the next try for 5 seconds, after the third one for 60, and then starts over', () => {
    // The seconds of lock met by each new error. The first comes before any try and is free; the
    // third and the sixth try are followed by the long lock.
    const locks = [0, 5, 5, 60, 5, 5, 60];
    for (const seconds of locks) {
      fail();
      expect(countdown()).toBe(seconds ? `${seconds} techSecond` : '');
      if (seconds) {
        wait(1000);
        expect(countdown()).toBe(`${seconds - 1} techSecond`);
        // A tap during the lock must not count as a try; the total at the end would be too high.
        button().click();
        // Together with the second above this stops 1 ms before the end, at 4999 of 5000 for a
        // short lock.
        wait((seconds - 1) * 1000 - 1);
        expect(button().disabled).toBe(true);
        wait(1);
      }
      button().click();
    }
    expect(loadAgain).toHaveBeenCalledTimes(locks.length);
  });

  it('hides itself with a try, and keeps a lock for each load', () => {
    fail();
    button().click();
    expect(fixture.componentInstance.techError()).toBe(false);
    fail(MwProfile.BONUS);
    expect(button().disabled).toBe(false);
    fail();
    expect(button().disabled).toBe(true);
  });

  it('a long lock ends although the subscriber has left the page', () => {
    for (let count = 0; count < 3; count++) {
      fail();
      // Long enough for the short locks, so that all three taps count and the last one starts the
      // lock of 60 seconds.
      wait(5000);
      button().click();
    }
    fail();
    fixture.destroy();
    vi.advanceTimersByTime(60_000);
    fail();
    expect(button().disabled).toBe(false);
  });
});
