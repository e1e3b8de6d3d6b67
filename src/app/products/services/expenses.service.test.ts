/*
 * Checks what the service asks the middleware for and what it makes of the answers, with a fixed
 * clock and a fake transporter. The tests read the last request from the transporter to see the
 * dates that were worked out. They also hold the two ways of failing apart: loading a history
 * rejects, while sending an e-mail resolves to an error value with a title and a message.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom, throwError } from 'rxjs';
import { FakeTransporter, refuse } from '../../core/middleware/testing/fake-transporter';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { ExpensesService } from './expenses.service';

describe('ExpensesService', () => {
  const transporter = new FakeTransporter();
  let service: ExpensesService;

  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['Date'] });
    // In January the last month belongs to the year before, so the dates have to cross a year.
    vi.setSystemTime(new Date(2025, 0, 10));
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        provideTranslateService(),
        { provide: SessionService, useValue: { getSession: () => '671112233' } },
        { provide: WordingService, useValue: { getWording: (key: string) => ({ name: key, link: key }) } },
      ],
    });
    service = TestBed.inject(ExpensesService);
  });
  afterEach(() => vi.useRealTimers());

  it('asks for the last month and this one, and puts the latest charge first', async () => {
    // The second moment is in UTC: 23:00 on 31 December is 01:00 on 1 January in Kyiv, so its day
    // is in the new year. The list runs from the oldest to the latest, so the sorting has to turn
    // it round.
    const dates = ['2024-12-31T10:00:00', '2024-12-31T23:00:00Z', '2025-01-02T12:00:00'];
    transporter.answer = () => ({ interactionItem: dates.map((itemDate) => ({ itemDate })) });
    const { interactionItem = [] } = await firstValueFrom(service.getBalanceHistoryDetail());
    expect(interactionItem.map(({ itemDate, day }) => [itemDate, day])).toEqual([
      [dates[2], '2025-01-02'],
      [dates[1], '2025-01-01'],
      [dates[0], '2024-12-31'],
    ]);
    expect(transporter.last.request.url).toContain('?startPeriodDate=2024-12-01&endPeriodDate=2025-01-31');

    // An answer without items is a valid one and stays without them; it is null that counts as a
    // failure.
    transporter.answer = () => ({});
    expect(await firstValueFrom(service.getPayment())).toEqual({});
    expect(transporter.last.request.url).toContain(
      '/self?self?interaction.id=380671112233&startDateTime=2024-12-01T00:00:00Z&endDateTime=2025-01-31T23:59:59Z',
    );
  });

  it('takes a history that could not be asked for as a failure, not as a month without expenses', async () => {
    transporter.answer = () => null;
    await expect(firstValueFrom(service.getBalanceHistoryDetail())).rejects.toThrow();
    await expect(firstValueFrom(service.getPayment())).rejects.toThrow();
  });

  it('sends the whole month', async () => {
    transporter.answer = () => ({});
    // The period starts on the given day, here the 15th, and ends on the last day of its month,
    // the 29th in the leap year 2024.
    const report = { period: '15.02.2024', docType: 'pdf', email: 'a@b.ua' };
    expect(await firstValueFrom(service.sendDetailedExpensesToEmail(report))).toEqual({});
    expect(transporter.last.request.url).toContain('?startPeriodDate=2024-02-15&endPeriodDate=2024-02-29');

    const bill = { date: '01.12.2024', accountNumber: '300000000017', email: 'a@b.ua' };
    await firstValueFrom(service.sendBill(bill));
    expect(transporter.last.request.body).toMatchObject({
      startDate: '2024-12-01T00:00:00Z',
      endDate: '2024-12-31T23:59:59Z',
    });
  });

  const period = 'error.customer.send.bill.invalid.date.range';
  const other = 'error.customer.send.bill.default';
  const unknown = 'email.not-known';
  // The stubbed wording gives the key back as name and link, and no translations are loaded, so
  // title and message show which text was chosen. A lost answer leaves open whether the bill was
  // sent and gets the not-known texts; a refusal or an unsent request gets the default ones.
  it.each([
    ['a wrong period', () => refuse(400, { error: period }), [period, period]],
    ['a refusal without words', () => refuse(400), [other, other]],
    ['a failure of the operator', () => refuse(500, { error: 'error.unknown' }), [other, other]],
    ['nothing sent', () => null, [other, other]],
    ['an answer that got lost', () => refuse(-1), [`${unknown}.title`, `${unknown}.text`]],
    ['no connection', () => throwError(() => ({ status: -1, isUnsent: true })), [other, other]],
  ])('tells why no bill came: %s', async (_, answer, [title, message]) => {
    transporter.answer = answer;
    const bill = { date: '01.12.2024', accountNumber: '300000000017', email: 'a@b.ua' };
    expect(await firstValueFrom(service.sendBill(bill))).toEqual({ type: 'error', title, message });
  });
});
