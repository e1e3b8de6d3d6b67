/*
 * Opens the sign-in page through the router with a number in the address, then sends a redirection
 * from the web site to the same open page. It checks that the number and the greeting both change
 * without a new navigation.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { SharedService } from '../../../core/bus/shared.service';
import { SignInComponent } from './sign-in.component';

describe('SignInComponent', () => {
  it('greets who comes from the web site, with the number given there', async () => {
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), provideRouter([{ path: '**', component: SignInComponent }])],
    });
    const translate = TestBed.inject(TranslateService);
    translate.setTranslation('en', {
      links: { websiteRedirectAuthorizationPage: { name: 'Hello', link: '' } },
    });
    translate.use('en');
    const harness = await RouterTestingHarness.create('/sign-in?phoneNumber=380671112233');
    const page = harness.routeNativeElement!;
    const number = () => page.querySelector('input')?.value;
    // The country code is cut off and the rest grouped: 380671112233 becomes 67 111 22 33.
    expect(number()).toBe('67 111 22 33');
    // No translation is given for this key, so the key itself appears as the title.
    expect(page.textContent).toContain('sign-in.title');

    // The page takes the number from the third parameter, at index 2.
    const link = { url: '', baseUrl: '', params: ['', 'website', '0509998877'] };
    TestBed.inject(SharedService).setWebsiteRedirection(link);
    harness.detectChanges();
    // The address still holds the first number, so this also proves that the one from the web site
    // wins.
    expect(number()).toBe('50 999 88 77');
    expect(page.textContent).toContain('Hello');
    expect(page.textContent).not.toContain('sign-in.title');
  });
});
