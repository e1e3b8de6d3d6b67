import { NEVER, Subject, of, throwError } from 'rxjs';
import { SharedLoad } from './shared-load';

describe('SharedLoad', () => {
  let loads: SharedLoad<string>;
  let started: string[];
  let answer: Subject<string>;
  let heard: string[];

  const ask = (number: string, load = () => answer.asObservable()) =>
    loads
      .get(number, () => {
        started.push(number);
        return load();
      })
      .subscribe({ next: (value) => heard.push(value), error: () => heard.push('failed') });

  beforeEach(() => {
    loads = new SharedLoad();
    [started, heard, answer] = [[], [], new Subject()];
  });

  it('loads once for everybody who asks for a number meanwhile, and anew afterwards', () => {
    ask('1');
    ask('1');
    ask('2', () => of('other'));
    answer.next('first');
    ask('1', () => of('second'));
    expect(started).toEqual(['1', '2', '1']);
    expect(heard).toEqual(['other', 'first', 'first', 'second']);
  });

  it('tells everybody of a failure and really asks again after it', () => {
    ask('1');
    ask('1');
    answer.error('offline');
    ask('1', () => throwError(() => 'offline'));
    ask('1', () => of('there'));
    expect(heard).toEqual(['failed', 'failed', 'failed', 'there']);
  });

  it('goes on while one still waits, and is forgotten when nobody does', () => {
    const first = ask('1');
    const second = ask('1');
    first.unsubscribe();
    answer.next('late');
    expect(heard).toEqual(['late']);
    ask('1', () => NEVER).unsubscribe();
    ask('1', () => of('fresh'));
    expect(heard).toEqual(['late', 'fresh']);
    second.unsubscribe();
  });

  it.each([
    ['an answer', () => answer.next('of the first number')],
    ['a failure', () => answer.error('of the first number')],
  ])('gives %s to nobody who has switched to another number', (_what, end) => {
    let number = '1';
    const load = (asked: string) => (asked === '1' ? answer : of(`answer ${asked}`));
    loads
      .getForCurrent(() => number, load)
      .subscribe({ next: (value) => heard.push(value), error: () => heard.push('failed') });
    number = '2';
    end();
    expect(heard).toEqual(['answer 2']);
  });

  it('gives nobody an answer that was asked for before something has changed', () => {
    const answers = [new Subject<string>(), new Subject<string>()];
    const ask = () =>
      loads
        .getForCurrent(
          () => '1',
          () => answers[started.push('1') - 1],
        )
        .subscribe((value) => heard.push(value));
    ask();
    loads.outdate();
    ask();
    answers[0].next('old');
    answers[1].next('new');
    expect([started.length, heard]).toEqual([2, ['new', 'new']]);
  });
});
