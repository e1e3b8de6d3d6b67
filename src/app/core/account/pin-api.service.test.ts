import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { LanguageService } from '../../device/appearance/language.service';
import { NetworkService } from '../../device/network.service';
import { ToasterService } from '../../kit/toaster/toaster.service';
import { FakeTransporter, refuse } from '../middleware/testing/fake-transporter';
import { SessionService } from '../session/session.service';
import { WordingService } from '../settings/wording.service';
import { PatchOp } from '../tables/customer';
import { HttpMethod } from '../tables/http';
import { PinApiService, PinValidation, PinValues } from './pin-api.service';

const DIGESTS = {
  1234: '1d6442ddcfd9db1ff81df77cbefcd5afcc8c7ca952ab3101ede17a84b866d3f3',
  2580: 'ce812785b4f967284771f06b1e00a9be357e61d8a1bb62e2cd9a449bc4994521',
};

describe('PinApiService', () => {
  const transporter = new FakeTransporter();
  const texts: Record<string, string> = {
    PinWrong: 'Wrong PIN',
    'error.otp.validation': 'Wrong code',
    mwServerError: 'Try later',
  };
  let shown: string[];
  let service: PinApiService;

  const validate = () => {
    let result: PinValidation | 'failed' | undefined;
    service.getPinValidation(true, '1234').subscribe({
      next: (validation) => (result = validation),
      error: () => (result = 'failed'),
    });
    return result;
  };

  beforeEach(() => {
    transporter.answer = ({ method }) => (method === HttpMethod.POST ? { id: 'a&b' } : {});
    shown = [];
    const wording = {
      findText: (key: string) => texts[key],
      getWording: (key: string) => ({ link: texts[key] }),
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        transporter.provider,
        { provide: SessionService, useValue: { getParentSession: () => '671111111' } },
        { provide: LanguageService, useValue: { getLanguage: () => 'uk' } },
        { provide: WordingService, useValue: wording },
        {
          provide: ToasterService,
          useValue: { init: ({ content }: { content: string }) => shown.push(content) },
        },
      ],
    });
    service = TestBed.inject(PinApiService);
  });

  it.each<[string, PatchOp, PinValues, boolean, string, string]>([
    ['sets', 'add', { pin: '1234' }, true, '?otpId=a%26b&otpValue=5555', DIGESTS[1234]],
    ['sets again after a forgotten one', 'add', { pin: '1234' }, false, '', DIGESTS[1234]],
    [
      'changes',
      'replace',
      { pin: '1234', newPin: '2580' },
      true,
      `?currentPin=${DIGESTS[1234]}`,
      DIGESTS[2580],
    ],
    ['removes', 'remove', { pin: '1234' }, false, `?currentPin=${DIGESTS[1234]}`, DIGESTS[1234]],
    ['removes a forgotten one', 'remove', { pin: '' }, true, '?otpId=a%26b&otpValue=5555', ''],
  ])('%s a PIN without ever sending it', (_what, op, values, isCodeAskedFor, query, value) => {
    if (isCodeAskedFor) service.getOTP().subscribe();
    service.handlePinOperation(op, '5555', values).subscribe();
    const { url, body } = transporter.last.request;
    expect(url).toMatch(/\/customer\/380671111111(\?.*)?$/);
    expect(url.split('/380671111111')[1]).toBe(query);
    expect(body).toEqual([{ op, path: '/characteristic/-', value: { name: 'MYTL-APP-PIN', value } }]);
  });

  it('uses a code for one change, and keeps it for another try when the change failed', () => {
    const queries: string[] = [];
    const set = () => {
      service.handlePinOperation('add', '5555', { pin: '1234' }).subscribe({ error: () => undefined });
      queries.push(transporter.last.request.url.includes('otpId') ? 'with code' : 'without');
    };
    service.getOTP().subscribe();
    const { answer } = transporter;
    transporter.answer = () => refuse(400);
    set();
    transporter.answer = answer;
    set();
    set();
    expect(queries).toEqual(['with code', 'with code', 'without']);
  });

  it.each([
    [
      [{ characteristic: [{ name: 'pinIsMatch', value: 'true' }] }],
      { pinIsPresent: false, pinIsMatch: true },
    ],
    [[], { pinIsPresent: false, pinIsMatch: false }],
  ])('reads %j', (answer, flags) => {
    transporter.answer = () => answer;
    expect(validate()).toMatchObject(flags);
  });

  it('says that there is no connection when a PIN cannot be checked for want of one', () => {
    TestBed.inject(NetworkService).isNetworkConnected$.next(false);
    transporter.answer = () => refuse(0);
    expect([validate(), shown]).toEqual(['failed', ['disconnected']]);
  });

  it('never takes a missing answer for a missing PIN, nor for a change', () => {
    transporter.answer = () => null;
    expect(validate()).toBe('failed');
    const done = vi.fn();
    service
      .handlePinOperation('remove', '', { pin: '1234' })
      .subscribe({ next: done, error: () => undefined });
    expect(done).not.toHaveBeenCalled();
    expect(shown).toEqual(['Try later', 'Try later']);
  });

  it.each<[number, Record<string, string>, string[]]>([
    [401, { errorKey: 'error.otp.validation' }, []],
    [400, { errorKey: 'error.otp.validation' }, ['Wrong code']],
    [400, { errorKey: 'unknown' }, ['Wrong PIN']],
    [400, {}, ['Wrong PIN']],
    [403, { message: 'Closed' }, ['Closed']],
    [500, {}, ['Try later']],
  ])('explains a refusal with %d and %j', (status, body, toasters) => {
    transporter.answer = () => refuse(status, body);
    expect(validate()).toBe('failed');
    expect(shown).toEqual(toasters);
  });
});
