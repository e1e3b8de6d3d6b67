import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { rxResource } from './rx-resource';

describe('rxResource', () => {
  it('shows the answer to what is asked for now, and keeps it while it is asked for again', () => {
    const country = signal<string | undefined>(undefined);
    const answers: Record<string, Subject<string>> = {};
    const resource = TestBed.runInInjectionContext(() =>
      rxResource({ params: country, stream: ({ params }) => (answers[params] = new Subject()) }),
    );
    const shown = () => {
      TestBed.tick();
      return [resource.isLoading(), resource.value(), resource.error()];
    };
    expect(shown()).toEqual([false, undefined, undefined]);

    country.set('Poland');
    expect(shown()).toEqual([true, undefined, undefined]);
    const late = answers['Poland'];
    country.set('Spain');
    expect(shown()).toEqual([true, undefined, undefined]);
    late.next('of Poland');
    answers['Spain'].next('of Spain');
    expect(shown()).toEqual([false, 'of Spain', undefined]);

    resource.reload();
    expect(shown()).toEqual([true, 'of Spain', undefined]);
    answers['Spain'].error('offline');
    expect(shown()).toEqual([false, undefined, 'offline']);
  });
});
