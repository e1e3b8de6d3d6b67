/*
 * Presses the buttons of the notification page while the request for the permission fails the
 * first time. Each case then gives the second request another outcome and expects the user to get
 * past the page either way.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { NavController } from '@ionic/angular/common';
import { provideTranslateService } from '@ngx-translate/core';
import { Observable, of, throwError } from 'rxjs';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { PushNotificationService } from '../../../device/notifications/push-notification.service';
import { PinGateService } from '../../services/pin-gate.service';
import { PushNotificationComponent } from './push-notification.component';

describe('PushNotificationComponent', () => {
  it.each([
    { second: 'is answered', answer$: of('denied') },
    { second: 'fails, too', answer$: throwError(() => new Error('no answer')) },
  ])('asks again when the phone could not ask, and goes on when that $second', ({ answer$ }) => {
    // A plain object is enough, because the page only sets this flag and the test reads it back.
    const gate = { isPermissionStepDone: false };
    const [explain, leave] = [vi.fn(), vi.fn()];
    // The first request fails in both cases; a new return value replaces this one before the
    // second press.
    const request = vi.fn<() => Observable<string>>(() => throwError(() => new Error('no answer')));
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: ErrorToasterService, useValue: { explain } },
        provideRouter([]),
        { provide: NavController, useValue: { navigateRoot: leave } },
        { provide: PinGateService, useValue: gate },
        { provide: PushNotificationService, useValue: { requestPushNotificationPermissions: request } },
      ],
    });
    const fixture = TestBed.createComponent(PushNotificationComponent);
    const press = (name: string) => {
      // The labels depend on the state, so the page is rendered anew before a button is looked up
      // by its text.
      fixture.detectChanges();
      const buttons: HTMLButtonElement[] = [...fixture.nativeElement.querySelectorAll('button')];
      buttons.find(({ textContent }) => textContent?.includes(name))?.click();
    };
    press('buttons.next');
    expect(explain).toHaveBeenCalledOnce();
    // One failure must leave the step open, so that the user can try again.
    expect(gate.isPermissionStepDone).toBe(false);
    request.mockReturnValue(answer$);
    press('buttons.next');
    // This button exists only after the page has left the asking state.
    press('buttons.ok');
    expect(gate.isPermissionStepDone).toBe(true);
    expect(leave).toHaveBeenCalledWith('/primary/biometric');
    // Still one call: the second failure is not explained, it just ends the step.
    expect(explain).toHaveBeenCalledOnce();
  });
});
