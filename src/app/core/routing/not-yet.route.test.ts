import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { NotYetService } from '../common/not-yet.service';
import { notYetRoute } from './not-yet.route';

@Component({ selector: 'app-page', template: '' })
class PageComponent {}

describe('notYetRoute', () => {
  const show = vi.fn();
  const open = async (...urls: string[]) => {
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          {
            path: 'primary/main',
            children: [{ path: 'home', component: PageComponent }, notYetRoute(['shop'])],
          },
          { path: 'other', component: PageComponent },
        ]),
        { provide: NotYetService, useValue: { show } },
      ],
    });
    const harness = await RouterTestingHarness.create();
    for (const url of urls) await harness.navigateByUrl(url).catch(() => undefined);
    return TestBed.inject(Router).url;
  };
  beforeEach(() => show.mockClear());

  it('leaves the subscriber where a page to come was asked for, and says so', async () => {
    expect(await open('/other', '/primary/main/shop/details/7?tab=new')).toBe('/other');
    expect(show).toHaveBeenCalledOnce();
  });

  it('opens home when the app starts with such an address', async () => {
    expect(await open('/primary/main/shop')).toBe('/primary/main/home');
    expect(show).not.toHaveBeenCalled();
  });
});
