import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { Observable, of, throwError } from 'rxjs';
import { ErrorToasterService } from '../../../core/middleware/error-toaster.service';
import { PushNotificationService } from '../../../device/notifications/push-notification.service';
import { PinGateService } from '../../services/pin-gate.service';
import { PushNotificationComponent } from './push-notification.component';

describe('PushNotificationComponent', () => {
  it('can ask again when the phone could not ask for the permission', () => {
    const gate = { isPermissionStepDone: false };
    const explain = vi.fn();
    const request = vi.fn<() => Observable<string>>(() => throwError(() => new Error('no answer')));
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        provideTranslateService(),
        { provide: ErrorToasterService, useValue: { explain } },
        { provide: PinGateService, useValue: gate },
        { provide: PushNotificationService, useValue: { requestPushNotificationPermissions: request } },
      ],
    });
    const fixture = TestBed.createComponent(PushNotificationComponent);
    const press = (name: string) => {
      fixture.detectChanges();
      const buttons: HTMLButtonElement[] = [...fixture.nativeElement.querySelectorAll('button')];
      buttons.find(({ textContent }) => textContent?.includes(name))?.click();
    };
    press('buttons.next');
    expect(explain).toHaveBeenCalledOnce();
    expect(gate.isPermissionStepDone).toBe(false);
    request.mockReturnValue(of('denied'));
    press('buttons.next');
    expect(gate.isPermissionStepDone).toBe(true);
  });
});
