import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { ErrorToasterService } from './error-toaster.service';

describe('ErrorToasterService', () => {
  it.each([
    ['what never left the phone', { status: -1, isUnsent: true }, 'disconnected'],
    ['what the server could not do', { status: 500 }, 'An error'],
    ['an answer that got lost', { status: -1 }, 'An error'],
    ['what was refused before it was sent', { status: 400, isUnsent: true }, 'An error'],
  ])('explains %s once', (_, failure, content) => {
    const init = vi.fn();
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: ToasterService, useValue: { init } }],
    });
    const errors = TestBed.inject(ErrorToasterService);
    errors.explain(failure, 'An error');
    errors.explain(failure, 'An error');
    expect(init).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ content }));
  });
});
