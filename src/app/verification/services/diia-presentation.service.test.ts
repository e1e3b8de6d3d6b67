/*
 * Tests the Diia verification from the outside: what step it shows, what it sends and how it
 * leaves, for registrations, migrations and sales. The requests, link and storage services behind
 * it are the real ones, while the transporter, the storage content, the app launcher and the host
 * are replaced. Tests steer it through a few shared variables that the replacements read at call
 * time, so a variable can be changed even after the flow was opened.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Observable, Subject, of, throwError } from 'rxjs';
import { refuse, FakeTransporter } from '../../core/middleware/testing/fake-transporter';
import { SessionService } from '../../core/session/session.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { VerificationFlow } from '../../core/tables/product-order';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { DiiaStep } from '../tables/diia';
import { PersonDocumentView } from '../tables/person';
import { DiiaAppService } from './diia-app.service';
import { DiiaPresentationService } from './diia-presentation.service';
import { RegistrationSideWorkService } from './registration-side-work.service';
import { VerificationHost } from './verification-host';

const { NEW_SALE, NUMBER_REGISTRATION, PRP_TO_POP_MIGRATION } = VerificationFlow;
const person: PersonDocumentView = { viewData: [{ name: 'name', value: 'Анна' }] };

const NOT_SHARED = 'error.customer.retrieve.document.request';

describe('DiiaPresentationService', () => {
  // One map for all the tests, handed to the memory storage; it outlives each test, so it is
  // cleared before the next.
  const stored = new Map<string, unknown>();
  const openDiia = vi.fn(() => of(true));
  const install = vi.fn(() => of(undefined));
  let transporter: FakeTransporter;
  // Answers by the end of the request's address. They are functions, so a refusal is created only
  // when the request is made.
  let answers: Record<string, () => unknown>;
  let reading: () => Observable<PersonDocumentView | null>;
  // Records in order how the flow was left: the reasons given to the host, and 'choose' for a
  // return to the choice.
  let left: string[];
  let settings: Readonly<Record<string, string | undefined>>;

  // Opens a flow as a page would. Within one test the injector gives the same service, so a second
  // call starts it again on top of what the first has stored. That stands for coming back after a
  // restart. isChosen passes the callback that leads back to the choice.
  const open = (flow: VerificationFlow, isChosen = false) => {
    const host: VerificationHost = {
      flow,
      eventParams: {},
      // Looks up the variable on every read; passing reading itself would fix the answer at the
      // time of opening.
      readPerson: () => reading(),
      confirm: () => of(undefined),
      leave: (reason) => left.push(reason),
    };
    const diia = TestBed.inject(DiiaPresentationService);
    diia.start(host, isChosen ? () => left.push('choose') : undefined);
    return diia;
  };

  beforeEach(() => {
    // Clears the recorded calls of openDiia and install, which the whole suite shares; otherwise
    // exact call counts would include earlier tests.
    vi.clearAllMocks();
    stored.clear();
    // The slash and the colon are there on purpose: they would change the address if they were not
    // encoded.
    stored.set('newSaleExternalId', 'phone/1:893800');
    left = [];
    reading = () => of(person);
    answers = {
      'one-time-password': () => ({ id: 7 }),
      deeplink: () => ({ requestId: 'R', deeplink: 'https://diia.example/R' }),
    };
    transporter = new FakeTransporter();
    // Takes the first entry whose key ends the address. A request that matches none is answered
    // with undefined.
    transporter.answer = ({ request }) =>
      Object.entries(answers).find(([end]) => request.url.endsWith(end))?.[1]();
    settings = {};
    TestBed.configureTestingModule({
      providers: [
        DiiaPresentationService,
        provideTranslateService(),
        provideMemoryStorage(stored),
        transporter.provider,
        { provide: AnalyticsService, useValue: { logEvent: () => undefined } },
        { provide: CatalogService, useValue: { settings: () => settings, links: () => ({}) } },
        {
          provide: SessionService,
          useValue: { getSession: () => '671234567', getParentSession: () => '671234567' },
        },
        {
          provide: RegistrationSideWorkService,
          useValue: { setStatistic: () => of(true), markAddon: () => of(null) },
        },
        {
          provide: DiiaAppService,
          useValue: { openDiia, isDiiaAvailable: () => of(true), handleDiiaInstallModal: install },
        },
      ],
    });
  });

  it('asks only who registers a number for a code, and sends it with the next question', () => {
    const diia = open(NUMBER_REGISTRATION);
    expect(diia.step()).toBe(DiiaStep.OTP);
    diia.requestLink('1234');
    // The server named the code with the number 7, but it has to go back as the text '7'.
    expect(transporter.last.request).toMatchObject({ body: { id: '7', otp: '1234' } });
    expect(diia.step()).toBe(DiiaStep.DIIA_OPEN_CONFIRM);
    // A migration skips the code and has its link as soon as it opens.
    expect(open(PRP_TO_POP_MIGRATION).step()).toBe(DiiaStep.DIIA_OPEN_CONFIRM);
  });

  it('names the order of a guest without letting it change the address', () => {
    open(NEW_SALE, true);
    // The slash becomes %2F and the colon %3A, so the order id stays a single segment of the path.
    expect(transporter.last.request.url).toMatch(/\/diia\/api\/users\/phone%2F1%3A893800\/deeplink$/);
    // Nothing but opening has happened here: a buyer who has already chosen Diia is not asked to
    // confirm again.
    expect(openDiia).toHaveBeenCalledExactlyOnceWith('https://diia.example/R');
  });

  it.each([
    { named: '20', minutes: 20 },
    { named: undefined, minutes: 60 },
  ])(
    'takes up a request after a restart, for as long as it lives: $minutes minutes',
    ({ named, minutes }) => {
      // Has to come before the first opening, so that the request's age is measured by the fake
      // clock from its start.
      vi.useFakeTimers();
      settings = { DIIAexpirationTime: named };
      open(PRP_TO_POP_MIGRATION);
      // Goes to the last millisecond of the request's life: for 20 minutes that is 1,199,999 ms.
      // One more makes 1,200,000 and the request has expired. Without a setting the limit is 60
      // minutes, or 3,600,000 ms.
      vi.advanceTimersByTime(minutes * 60_000 - 1);
      expect(open(PRP_TO_POP_MIGRATION).step()).toBe(DiiaStep.DIIA_RESULT_CONFIRM);
      // The opening in between must not prolong the life, or the request would still be found
      // here.
      vi.advanceTimersByTime(1);
      expect(open(PRP_TO_POP_MIGRATION).step()).toBe(DiiaStep.DIIA_OPEN_CONFIRM);
      vi.useRealTimers();
    },
  );

  // Only a refused code leads back to entering one. The same status with another reason, or a
  // failure without a reason, ends on the error page.
  it.each([
    [NUMBER_REGISTRATION, 400, 'error.business.otp.check', DiiaStep.OTP],
    [NUMBER_REGISTRATION, 400, 'error.business.diia.session.token', DiiaStep.ERROR],
    [NUMBER_REGISTRATION, 500, '', DiiaStep.ERROR],
    [PRP_TO_POP_MIGRATION, 400, 'error.business', DiiaStep.ERROR],
    [NEW_SALE, 400, 'error.business', DiiaStep.ERROR],
    [NEW_SALE, -1, '', DiiaStep.ERROR],
  ])('%s: a link refused with %d %s leads to the step %s', (flow, status, error, step) => {
    answers['deeplink'] = () => refuse(status, { error });
    const diia = open(flow);
    // A registration asks for its link only with a code; the other flows have already asked while
    // opening.
    if (flow === NUMBER_REGISTRATION) diia.requestLink('0000');
    expect(diia.step()).toBe(step);
  });

  it.each<[string, VerificationFlow, () => Observable<null>, DiiaStep, string[]]>([
    ['is not there yet', PRP_TO_POP_MIGRATION, () => of(null), DiiaStep.DIIA_WAITING, []],
    ['was lost', NUMBER_REGISTRATION, () => failed(500), DiiaStep.DIIA_WAITING, []],
    ['is of no use', PRP_TO_POP_MIGRATION, () => failed(400, 'x'), DiiaStep.ERROR, []],
    [
      'is not there yet for an order',
      NEW_SALE,
      () => failed(400, 'error.order.retrieve.document.request'),
      DiiaStep.DIIA_WAITING,
      [],
    ],
    ['was lost on the way to an order', NEW_SALE, () => failed(-1), DiiaStep.DIIA_WAITING, []],
    ['is of no use to an order', NEW_SALE, () => failed(400, 'x'), DiiaStep.SPINNER, ['choose']],
  ])('a document that %s (%s) leaves a way on', (_what, flow, read, step, expected) => {
    const diia = open(flow, flow === NEW_SALE);
    if (flow === NUMBER_REGISTRATION) diia.requestLink('1234');
    // Replaced after opening, so the request itself succeeds and only the reading of the document
    // meets this answer.
    reading = read;
    diia.readDocument();
    // Waiting stays possible when the document may still come. For a sale with a useless document
    // the spinner remains, because the callback to the choice takes over.
    expect(diia.step()).toBe(step);
    expect(left).toEqual(expected);
  });

  it.each([PRP_TO_POP_MIGRATION, NEW_SALE])('%s: leads back to Diia when nothing was shared', (flow) => {
    // Leaves a stored request behind, which the second opening takes up and reads at once. The
    // failing answer therefore has to be set between the two.
    open(flow);
    const error = flow === NEW_SALE ? 'error.order.retrieve.document.request' : NOT_SHARED;
    reading = () => failed(400, error);
    const diia = open(flow);
    // after a sale's failure, which the sale explains itself, there is no error page to leave
    if (flow !== NEW_SALE) diia.leaveFailed();
    expect(diia.step()).toBe(DiiaStep.DIIA_OPEN_CONFIRM);
    diia.goToDiia();
    // The address comes from the stored request, so Diia opens with the same link as before.
    expect(openDiia).toHaveBeenLastCalledWith('https://diia.example/R');
  });

  it.each([
    ['leaves a flow only when somebody has read why', 400, ['failed']],
    ['lets a buyer try again after a lost connection', 500, []],
  ])('%s', (_does, status, reasons) => {
    answers['deeplink'] = () => refuse(status);
    const diia = open(NEW_SALE);
    // A refusal alone must not leave the flow: the error page is shown first, and only leaving
    // that page decides.
    expect(left).toEqual([]);
    diia.leaveFailed();
    expect(left).toEqual(reasons);
  });

  it('confirms once for two taps', () => {
    const diia = open(PRP_TO_POP_MIGRATION);
    diia.readDocument();
    // Stays open until the test ends it, so the second tap falls into a confirmation that is still
    // running.
    const order = new Subject<void>();
    const confirm = vi.fn(() => order);
    // Reaches the private host and swaps confirm on that same object, as the service keeps its
    // reference from the start.
    Object.assign(Reflect.get(diia, 'host'), { confirm });
    diia.confirm();
    diia.confirm();
    expect(confirm).toHaveBeenCalledOnce();
    // A failure frees the button again: the two taps before made one call, and the next makes the
    // second.
    order.error(new Error());
    diia.confirm();
    expect(confirm).toHaveBeenCalledTimes(2);
  });

  // Builds a failed answer whose body is JSON text, as in status 400 with the body {"error":"x"}.
  // The tables above wrap their calls in functions, since they are built before this constant has
  // its value.
  const failed = (status: number, error = '') =>
    throwError(() => ({ status, error: JSON.stringify({ error }) }));
});
