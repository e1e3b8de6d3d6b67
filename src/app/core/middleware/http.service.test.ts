import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { BRIDGE } from '../../device/plugins/bridge';
import { NATIVE_HTTP } from '../../device/plugins/native-http';
import { HttpMethod } from '../tables/http';
import { HttpCall, HttpService } from './http.service';

const url = 'https://middleware/operation';

describe('HttpService', () => {
  const request = vi.fn();
  const fetch = vi.fn();

  beforeEach(() => {
    localStorage.clear();
    vi.stubGlobal('fetch', fetch);
  });
  afterEach(() => {
    vi.unstubAllGlobals();
    vi.useRealTimers();
  });

  function send(call: Partial<HttpCall>, isPhone = false) {
    TestBed.configureTestingModule({
      providers: [
        { provide: BRIDGE, useValue: { isPhone, isPluginAvailable: () => isPhone } },
        { provide: NATIVE_HTTP, useValue: { request } },
      ],
    });
    return firstValueFrom(
      TestBed.inject(HttpService).send({ method: HttpMethod.GET, url, headers: {}, ...call }),
    );
  }

  it.each<[Partial<HttpCall>, string, object]>([
    [{ params: { sort: '+msisdn', limit: 100, none: undefined } }, `${url}?sort=%2Bmsisdn&limit=100`, {}],
    [{ url: `${url}?a=1`, params: { b: 'є' } }, `${url}?a=1&b=%D1%94`, {}],
    [
      { method: HttpMethod.POST, json: { a: 1 } },
      url,
      { headers: { 'Content-Type': 'application/json' }, body: '{"a":1}' },
    ],
    [
      { method: HttpMethod.PATCH, json: [], headers: { 'content-type': 'application/json-patch+json' } },
      url,
      { headers: { 'content-type': 'application/json-patch+json' }, body: '[]' },
    ],
    [
      { method: HttpMethod.POST, form: { password: 'a b&c' } },
      url,
      { headers: { 'Content-Type': 'application/x-www-form-urlencoded' }, body: 'password=a%20b%26c' },
    ],
  ])('sends %j', async (call, address, message) => {
    fetch.mockResolvedValue(new Response('[1]', { headers: { 'X-Total-Count': '7' } }));
    const answer = await send(call);
    expect(fetch).toHaveBeenLastCalledWith(address, expect.objectContaining(message));
    expect(answer).toMatchObject({ status: 200, data: '[1]', headers: { 'x-total-count': '7' } });
  });

  it('fails with the status and the text of an error', async () => {
    fetch.mockResolvedValue(new Response('{"error":"x"}', { status: 403 }));
    await expect(send({})).rejects.toMatchObject({ status: 403, error: '{"error":"x"}' });
  });

  it('fails without a status when there is no connection', async () => {
    fetch.mockRejectedValue(new TypeError('Failed to fetch'));
    await expect(send({})).rejects.toMatchObject({ status: -1, name: undefined });
  });

  it('gives up after the stored number of seconds', async () => {
    vi.useFakeTimers();
    localStorage.setItem('timeOutRedesign', '"20"');
    fetch.mockReturnValue(new Promise(() => {}));
    const settled = vi.fn();
    send({}).catch(settled);
    await vi.advanceTimersByTimeAsync(19_999);
    expect(settled).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(settled).toHaveBeenCalledWith(expect.objectContaining({ name: 'TimeoutError' }));
  });

  it.each([
    [{ a: 1 }, '{"a":1}'],
    ['plain text', 'plain text'],
    [null, ''],
  ])('hands on what the phone has read (%j) as text', async (data, text) => {
    request.mockResolvedValue({ status: 200, headers: { Link: 'next' }, data, url });
    expect(await send({}, true)).toEqual({ status: 200, headers: { link: 'next' }, data: text, url });
  });
});
