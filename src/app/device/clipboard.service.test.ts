import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ToasterService } from '../kit/toaster/toaster.service';
import { ClipboardService } from './clipboard.service';
import { CLIPBOARD } from './plugins/clipboard';

describe('ClipboardService', () => {
  it.each([
    { write: () => Promise.resolve(), notices: 1 },
    { write: () => Promise.reject(new Error('refused')), notices: 0 },
  ])('says that a text was copied only when it was: $notices', async ({ write, notices }) => {
    const log = vi.spyOn(console, 'warn').mockImplementation(() => {});
    const init = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: CLIPBOARD, useValue: { write } },
        { provide: ToasterService, useValue: { init } },
      ],
    });
    TestBed.inject(ClipboardService).copy('SUMMER');
    await vi.waitFor(() => expect(init.mock.calls.length + log.mock.calls.length).toBe(1));
    expect(init).toHaveBeenCalledTimes(notices);
    log.mockRestore();
  });
});
