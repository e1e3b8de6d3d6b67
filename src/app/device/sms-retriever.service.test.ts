/*
 * Follows a message from the browser's 'sms' event through the service to the digits of its code.
 */
import { TestBed } from '@angular/core/testing';
import { SmsRetrieverService } from './sms-retriever.service';

describe('SmsRetrieverService', () => {
  it('takes the code out of an SMS that is handed in', async () => {
    const digits = vi.fn();
    TestBed.inject(SmsRetrieverService).init().subscribe(digits);
    // The listener is added only after the plugin has loaded, and an event sent earlier is lost.
    // So each try sends the SMS again until one is heard.
    await vi.waitFor(() => {
      // The space within the code is dropped: '50 71' gives four digits.
      dispatchEvent(new CustomEvent('sms', { detail: '<#> Tarnello: 50 71.' }));
      expect(digits).toHaveBeenCalledExactlyOnceWith(['5', '0', '7', '1']);
    });
  });
});
