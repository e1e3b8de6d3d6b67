import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  EMPTY,
  Subject,
  defer,
  distinctUntilChanged,
  firstValueFrom,
  map,
  merge,
  mergeMap,
  retry,
  shareReplay,
  startWith,
  tap,
  timer,
} from 'rxjs';
import { MINUTE_MS } from '../common/times';
import { WordingService } from './wording.service';

const FIRST_DELAY = 1000;
const LONGEST_DELAY = MINUTE_MS;
/** Milliseconds for which a page waits for the app's own texts. */
const PATIENCE = 2000;

/** Brings our own words for what the operator words himself: his may not come, and nobody must read a key then. */
@Service()
export class OwnWordingsService {
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);
  private readonly late = new Subject<void>();

  /**
   * Emits if the app's own texts have come after somebody had looked for one in vain. Whatever was made from
   * texts has to be made again; signals do so by themselves.
   */
  readonly late$ = this.late.asObservable();

  private readonly texts$ = this.translate.onLangChange.pipe(
    startWith(null),
    map(() => this.translate.getCurrentLang()),
    distinctUntilChanged(),
    mergeMap((language) => (language ? this.load(language) : EMPTY)),
    shareReplay(1),
  );

  start(): void {
    this.texts$.subscribe();
  }

  /** Whether the texts are there; false if they take too long. */
  whenThere(): Promise<boolean> {
    return firstValueFrom(merge(this.texts$.pipe(map(() => true)), timer(PATIENCE).pipe(map(() => false))));
  }

  private load(language: string) {
    return defer(async () => (await fetch(`assets/i18n/wordings-${language}.json`)).json()).pipe(
      // repeated, as the web site may fail to send the file at first
      retry({ delay: (_, count) => timer(Math.min(FIRST_DELAY * 2 ** (count - 1), LONGEST_DELAY)) }),
      tap((texts) => {
        this.translate.setTranslation(language, texts, true);
        if (this.wording.haveSomeComeLate) this.late.next();
      }),
    );
  }
}
