import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/common';
import { firstValueFrom, of, throwError } from 'rxjs';
import { StorageService } from '../storage/storage.service';
import { HttpAnswer } from './http.service';
import { MwFailure } from './mw-request';
import { MwResponseService } from './mw-response.service';

describe('MwResponseService', () => {
  const navigateRoot = vi.fn();
  let service: MwResponseService;

  beforeEach(() => {
    localStorage.clear();
    navigateRoot.mockClear();
    TestBed.configureTestingModule({ providers: [{ provide: NavController, useValue: { navigateRoot } }] });
    service = TestBed.inject(MwResponseService);
  });

  const read = (answer: Partial<HttpAnswer>, name = '') =>
    firstValueFrom(service.of(of({ status: 200, headers: {}, data: '', url: '', ...answer }), name));

  it('delivers the parsed body, and an empty record without one', async () => {
    expect(await read({ data: '[1]' })).toEqual([1]);
    expect(await read({ status: 204 })).toEqual({});
  });

  it('fails without a body where there must be one, unless the server says that there is nothing', async () => {
    const ask = (answer: Partial<HttpAnswer>) =>
      firstValueFrom(service.of(of({ status: 200, headers: {}, data: '', url: '', ...answer }), '', true));
    await expect(ask({})).rejects.toMatchObject({ status: -1 });
    await expect(ask({ data: 'null' })).rejects.toMatchObject({ status: -1 });
    expect(await ask({ data: '{}' })).toEqual({});
    expect(await ask({ status: 204 })).toEqual({});
  });

  it('fails on a page that comes in the place of an answer', async () => {
    const page = '<!doctype html><title>Увійдіть до Wi-Fi</title>';
    await expect(read({ data: page })).rejects.toEqual({ status: -1, error: page });
  });

  it.each([
    ['GET-BILLING-LIST', {}, 'personalAccountLength', '12'],
    ['GET-FILTERED-BILLING-ACCOUNT-TAGS', {}, 'personalAccountPhonesLength', '12'],
    ['GET-FILTERED-BILLING-ACCOUNT-TAGS', { link: '<?msisdn=67>' }, 'personalAccountPhonesLength', null],
  ])('stores the total of %s with %j', async (name, headers, key, total) => {
    await read({ headers: { 'x-total-count': '12', ...headers } }, name);
    expect(TestBed.inject(StorageService).get(key)).toBe(total);
  });

  it.each([
    ['our client', '', 1],
    ['another client', 'somebody', 0],
  ])('leaves for the technical-error page when %s is disabled', async (_, client, times) => {
    const failure: MwFailure = {
      status: 503,
      error: JSON.stringify({
        error: 'error.service.unavailable.disabled.client',
        error_description: `Service currently unavailable for given client: ${client}`,
      }),
    };
    const pending = service.of(
      throwError(() => failure),
      '',
    );
    await expect(firstValueFrom(pending)).rejects.toBe(failure);
    expect(navigateRoot).toHaveBeenCalledTimes(times);
  });
});
