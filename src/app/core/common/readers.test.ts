import { EMPTY, of, throwError } from 'rxjs';
import { afterDone } from './after-done';
import { readFailure } from './failure-reader';
import { fillHtml, fillText } from './placeholders';
import { readPrice, sortByOrder } from './readers';

describe('readFailure', () => {
  it.each<[unknown, number, string, string]>([
    [undefined, 0, '', ''],
    ['offline', 0, '', ''],
    [{ status: 500 }, 500, '', ''],
    [{ status: 502, error: '<html><body>Bad gateway</body></html>' }, 502, '', ''],
    [{ status: 429, error: 'Too many requests' }, 429, '', 'Too many requests'],
    [
      { status: 400, error: '{"error":"invalid_grant","error_description":"No"}' },
      400,
      'invalid_grant',
      'No',
    ],
    [{ status: 403, error: '{"errorKey":"no.access","message":"Closed"}' }, 403, 'no.access', 'Closed'],
    [{ status: 400, error: { errorKey: 'as.object' } }, 400, 'as.object', ''],
    [{ status: 400, error: '{"broken' }, 400, '', ''],
    [{ status: 400, error: '[1]' }, 400, '', ''],
    [{ status: -4, error: null, name: 'TimeoutError' }, -4, '', ''],
  ])('reads %j', (failure, status, errorKey, text) => {
    expect(readFailure(failure)).toMatchObject({ status, errorKey, text });
  });
});

describe('afterDone', () => {
  it('keeps a success when the side work fails or throws', () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const results: unknown[] = [];
    const works = [
      () => throwError(() => ({ status: 500 })),
      () => {
        throw new Error('no row');
      },
      () => EMPTY,
    ];
    for (const work of works) {
      of('ordered')
        .pipe(afterDone(work))
        .subscribe((result) => results.push(result));
    }
    expect(results).toEqual(['ordered', 'ordered', 'ordered']);
    expect(warn).toHaveBeenCalledTimes(2);
    warn.mockRestore();
  });
});

describe('placeholders', () => {
  it.each([
    ['To {{number}}, {name}', { number: '067', name: 'Ann' }, 'To 067, Ann'],
    ['{{ cost }} + {{cost}}', { cost: 0 }, '0 + 0'],
    ['{{cost}} UAH', { cost: 1240 }, '1\u00a0240\u00a0UAH'],
    ['{{cost}} for {{name}}', { name: '$& $1' }, '{{cost}} for $& $1'],
    ['Hi {name}!', { name: undefined }, 'Hi !'],
    ['{toString}', {}, '{toString}'],
  ])('fills %j', (text, values, filled) => expect(fillText(text, values)).toBe(filled));

  it('keeps names as text in a text with markup', () => {
    const filled = fillHtml('<b>{{name}}</b>', { name: '<img src=x onerror="a"> & O\'Neil' });
    expect(filled).toBe('<b>&lt;img src=x onerror=&quot;a&quot;&gt; &amp; O&#39;Neil</b>');
  });
});

describe('readers', () => {
  it.each([
    ['12.50', 12.5],
    [0, 0],
    ['', undefined],
    [null, undefined],
    ['Unlimited', undefined],
    [true, undefined],
  ])('reads the price %j', (value, price) => expect(readPrice(value)).toBe(price));

  it('sorts by order, what has none last, equals as they were', () => {
    const list = [
      { id: 'a' },
      { id: 'b', order: '10' },
      { id: 'c', order: 9 },
      { id: 'd' },
      { id: 'e', order: 9 },
    ];
    expect(sortByOrder(list, (item) => item.order).map((item) => item.id)).toEqual(['c', 'e', 'b', 'a', 'd']);
  });
});
