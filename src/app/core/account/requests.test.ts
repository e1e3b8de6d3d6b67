/*
 * Runs four account services against one fake transporter and checks the bodies and URLs they hand
 * to it, and what they emit when the answer is empty, null or a refusal. The stubs read `owner`,
 * `device` and `rows` through closures at the moment of the call, so a test may change these after
 * the module is set up, as long as it does so before it calls the service. The outer `beforeEach`
 * resets that shared state and freezes the clock and the zone, on which the expected times depend.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { LanguageService } from '../../device/appearance/language.service';
import { FakeTransporter, refuse } from '../middleware/testing/fake-transporter';
import { SessionService } from '../session/session.service';
import { DbService } from '../storage/db.service';
import { StorageService } from '../storage/storage.service';
import { OtpService } from './otp.service';
import { PictureService } from './picture.service';
import { PushIdOperationService } from './push-id-operation.service';
import { StatisticService } from './statistic.service';

describe('what the account services send', () => {
  // The same instance serves every test, so its list of calls and its answer must be reset before
  // each one.
  const transporter = new FakeTransporter();
  let owner: string | null;
  let device: unknown;
  let rows: Map<string, unknown>;

  beforeEach(() => {
    vi.useFakeTimers({ now: new Date('2026-12-19T13:24:00.123Z') });
    // In winter this zone is two hours ahead of UTC, so the frozen 13:24 UTC is 15:24 on the
    // phone. Without a fixed zone the expected times would change with the machine that runs the
    // tests.
    vi.stubEnv('TZ', 'Europe/Kiev');
    transporter.calls.length = 0;
    transporter.answer = () => ({});
    owner = '671111111';
    device = { identifier: 'phone-1' };
    rows = new Map();
    // Both functions look up `rows` when they are called, so they also work on the map that the
    // picture tests put in its place.
    const db: Pick<DbService, 'insert' | 'delete'> = {
      insert: (key, data) => {
        rows.set(key, data);
        return of(data);
      },
      // The row goes as soon as `delete` is called, not on subscription; the observable then tells
      // whether there was one.
      delete: (key) => of(rows.delete(key)),
    };
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        { provide: SessionService, useValue: { getParentSession: () => owner } },
        { provide: StorageService, useValue: { get: () => device } },
        { provide: LanguageService, useValue: { getLanguage: () => 'uk' } },
        { provide: DbService, useValue: db },
      ],
    });
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });

  describe('StatisticService', () => {
    // Returns what the subscriber heard, which works only because the fake answers before
    // `subscribe` returns; a later answer would leave `undefined`.
    const post = () => {
      let isThere: boolean | undefined;
      // The first record brings a date of its own, to show that the service overwrites it with the
      // current time.
      const records = [{ operationId: 'Like', operationDate: 'long ago' }, { operationId: 'Dislike' }];
      TestBed.inject(StatisticService)
        .set(records)
        .subscribe((answer) => (isThere = answer));
      return isThere;
    };

    // The offset of -120 minutes becomes 2 hours, which are added to 13:24, and the sum is still
    // written with a Z. The dates of the items stay in real UTC.
    it('posts all records at once: their time in UTC, the post’s on the clock of the phone', () => {
      expect(post()).toBe(true);
      expect(transporter.last.request.body).toMatchObject({
        interactionDate: {
          startDateTime: '2026-12-19T15:24:00.123Z',
          endDateTime: '2026-12-19T15:24:00.123Z',
        },
        items: [
          { operationId: 'Like', operationDate: '2026-12-19T13:24:00.123Z' },
          { operationId: 'Dislike', operationDate: '2026-12-19T13:24:00.123Z' },
        ],
      });
    });

    // The two cases reach `false` by different ways: a refusal goes through `catchError`, while a
    // null answer fails the comparison with null.
    it.each([
      ['fails', () => refuse(500)],
      ['was never sent', () => null],
    ])('only says no when the post %s', (_how, answer) => {
      transporter.answer = answer;
      expect(post()).toBe(false);
    });
  });

  describe('OtpService', () => {
    const ask = (receiver?: string) =>
      TestBed.inject(OtpService)
        .generateOtp({ receiver, receiverTypeKey: 'EMAIL', typeKey: 'SIM-CHANGE', msisdn: '671111111' })
        .subscribe();

    // Without a receiver the code goes to the signed-in number, with 380 put before it; `msisdn`
    // in the model stays as the caller wrote it.
    it.each([
      ['a@b.ua', 'a@b.ua'],
      [undefined, '380671111111'],
    ])('sends a code for the receiver %j to %s', (receiver, address) => {
      ask(receiver);
      expect(transporter.last.request.body).toEqual({
        receiver: address,
        receiverTypeKey: 'EMAIL',
        typeKey: 'SIM-CHANGE',
        langKey: 'uk',
        model: { msisdn: '671111111' },
      });
    });

    // With neither a receiver nor a signed-in number there is no address left to fall back on.
    it('sends nothing when nobody could receive it', () => {
      owner = null;
      ask();
      expect(transporter.calls).toEqual([]);
    });
  });

  describe('PushIdOperationService', () => {
    it('registers the token of this phone', () => {
      TestBed.inject(PushIdOperationService).patch('add', 'push-token').subscribe();
      expect(transporter.last.request.body).toEqual([
        {
          op: 'add',
          path: '/characteristic/-',
          value: { name: 'REGISTRATION-TOKEN:ZUZUDUDURI-APP:phone-1', value: 'push-token' },
        },
      ]);
    });

    // Each row takes away one of the two values that the registration is made of and leaves the
    // other in place, so either gap alone must stop the request.
    it.each([
      ['the phone', null, 'push-token'],
      ['the token', { identifier: 'phone-1' }, ''],
    ])('sends nothing while %s is not known', (_what, stored, token) => {
      device = stored;
      TestBed.inject(PushIdOperationService).patch('replace', token).subscribe();
      expect(transporter.calls).toEqual([]);
    });

    // Here the local time carries its true offset, +02:00, unlike the statistic, which writes the
    // same 15:24 with a Z.
    it('answers a marketing push with the time and its distance from Greenwich', () => {
      TestBed.inject(PushIdOperationService).sendPushResponse('APP_OPEN_WITH_PUSH', '77').subscribe();
      expect(transporter.last.request.body).toMatchObject({
        interactionDate: { startDateTime: '2026-12-19T15:24:00.123+02:00' },
        relatedParty: [{ id: '380671111111' }],
        promotionQualificationResponseItem: [{ promotionQualification: { id: '77' } }],
      });
    });
  });

  describe('PictureService', () => {
    // A row key is made of the signed-in number, the number in the picture with its country code,
    // and a fixed ending. The own picture therefore has the same number in it twice.
    const [own, linked] = ['671111111.380671111111.AVATAR', '671111111.380672222222.AVATAR'];
    let pictures: (string | null)[];
    const urls = () =>
      transporter.calls.map(({ method, request }) => `${method} ${request.url.split('avatar')[1]}`);

    beforeEach(() => {
      pictures = [];
      // Both rows are filled beforehand, so that a test can see the right one change and the other
      // one survive.
      rows = new Map([
        [own, 'old'],
        [linked, 'old'],
      ]);
      // One answer serves both requests of a post: the upload and the read that follows it.
      transporter.answer = () => ({ content: 'AAAA' });
    });

    // The own number is meant by leaving the number out; a linked one is given without its country
    // code and must appear with it in the URL and the key.
    it.each([
      ['of the own number', undefined, own, '', 'subscribers/380671111111/avatar'],
      [
        'of a linked number',
        '672222222',
        linked,
        '&childMsisdn=380672222222',
        'subscribers/380671111111/380672222222/avatar',
      ],
    ])('shows a new picture %s in place of the stored one', (_whose, number, row, child, key) => {
      TestBed.inject(PictureService)
        .post('AAAA', number)
        .subscribe((picture) => pictures.push(picture));
      // The order matters: the picture is read back after the upload, so what is shown comes from
      // the server and not from the text passed in.
      const [upload, read] = transporter.calls.map(({ request }) => request.url);
      // The `$` makes the own-number case strict: `child` is empty there, so nothing may follow
      // the category.
      expect(upload).toMatch(new RegExp(`category=mytl-app-avatar${child}$`));
      expect(read).toMatch(new RegExp(`base64\\?key=${key}$`));
      // The stale copy of this number must be gone, and the size of 1 proves that the row of the
      // other number was left alone.
      expect(rows.has(row)).toBe(false);
      expect(rows.size).toBe(1);
      expect(pictures).toEqual(['data:image/jpeg;base64,AAAA']);
    });

    // No content, a null answer and a refusal all end in the same empty text. The linked row turns
    // from "old" into an empty text, while the own row is not touched.
    it('gives an empty text where there is no picture or none came, and remembers it for linked numbers', () => {
      const service = TestBed.inject(PictureService);
      for (const answer of [() => ({}), () => null, () => refuse(404)]) {
        transporter.answer = answer;
        service.get('380672222222', true).subscribe((picture) => pictures.push(picture));
      }
      expect(pictures).toEqual(['', '', '']);
      expect(rows).toEqual(
        new Map([
          [own, 'old'],
          [linked, ''],
        ]),
      );
    });

    it('deletes a picture with its stored copy and uploads nothing empty', () => {
      const service = TestBed.inject(PictureService);
      service.delete('672222222').subscribe((picture) => pictures.push(picture));
      service.post('').subscribe((picture) => pictures.push(picture));
      // Deleting emits an empty text, whereas posting an empty picture emits null, so a caller can
      // tell the two apart.
      expect(pictures).toEqual(['', null]);
      expect([...rows.keys()]).toEqual([own]);
      // The single request is the deletion; the empty post must not add a second one.
      expect(urls()).toHaveLength(1);
    });
  });
});
