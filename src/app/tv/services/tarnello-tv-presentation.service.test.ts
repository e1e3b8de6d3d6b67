/*
 * Checks how tariffs are split into those to order and those that run, and where the button in the
 * page head leads. The presentation service works with the real subscriptions service, while the
 * API, templates, settings, theme and translations are stubs. Each test sets `subscriptions` and
 * calls `load`, which fetches everything in the order that the cards need and returns the finished
 * plans.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { TarnelloTvSubscriptionsService } from '../../addons/services/tarnello-tv-subscriptions.service';
import { TarnelloTvService } from '../../addons/services/tarnello-tv.service';
import { TarnelloTvPlans, TarnelloTvSubscription } from '../../addons/tables/tarnello-tv';
import { CatalogService } from '../../core/settings/catalog.service';
import { TemplateService } from '../../core/settings/template.service';
import { ThemeService } from '../../device/appearance/theme.service';
import { TarnelloTvPresentationService } from './tarnello-tv-presentation.service';

describe('TarnelloTvPresentationService', () => {
  let subscriptions: Partial<TarnelloTvSubscription>[];
  let service: TarnelloTvPresentationService;

  // The title is the tariff id and the content the id of its template, so '30042' leads to
  // 'T30042'. The last one, 'T404', gets null from the template stub and must not become a card.
  const tariffs = ['30042', '30094', '30096', '404'].map((title) => ({ title, content: `T${title}` }));
  const template = (id: string) => ({
    data: {
      templates: [
        {
          data: [
            { order: 0, title: id, description: 'New', costUnit: 'UAH/month', priceData: { amount: '99' } },
          ],
        },
      ],
    },
  });
  const load = () => {
    // The stubs answer synchronously, so the plans are set before `load` returns.
    const state: { plans?: TarnelloTvPlans } = {};
    // Subscriptions and offerings go first, because drawing a card reads what these two calls have
    // stored.
    TestBed.inject(TarnelloTvSubscriptionsService).getTarnelloTvSubscriptions().subscribe();
    service.getTarnelloTvOfferings().subscribe();
    service
      .getTariffContents([{ items: [{ order: 0, title: 'Tariffs', paragraphs: tariffs }] }])
      .subscribe((contents) => (state.plans = service.getTarnelloTvPlans(contents)));
    return state.plans!;
  };

  beforeEach(() => {
    subscriptions = [];
    // The ids are a number in one entry and strings in the others, as the service has to match
    // both. The last one has no trial.
    const offerings = [
      { id: 30042, trial: { duration: { amount: 7 } } },
      { id: '30094', trial: { duration: { amount: 7 } } },
      { id: '30096' },
    ];
    TestBed.configureTestingModule({
      providers: [
        {
          provide: TarnelloTvService,
          useValue: {
            getTarnelloTvOfferings: () => of(offerings),
            // Reads the variable at the time of the call, so a test can replace the list after the
            // setup and load again.
            getTarnelloTvSubscriptions: () => of(subscriptions),
          },
        },
        {
          provide: TemplateService,
          useValue: { getProductTemplate: (id: string) => of(id === 'T404' ? null : template(id)) },
        },
        { provide: CatalogService, useValue: { settings: signal({ tarnelloTVmainId: '30042' }) } },
        { provide: ThemeService, useValue: { isDarkTheme: false } },
        { provide: TranslateService, useValue: { instant: (key: string) => key.split('.').at(-1) } },
      ],
    });
    service = TestBed.inject(TarnelloTvPresentationService);
  });

  it('tells tariffs that run from those to order; one without a description has no card', () => {
    // The deactivated 30042 may be ordered again, but its trial of 7 days is used up, hence
    // isTrial is false below.
    subscriptions = [
      { state: 'DEACTIVATED', moShortNumber: '30042' },
      { state: 'SUSPENDED', moShortNumber: '30094', end: '2024-05-01T21:00:00Z' },
    ];
    const { availableItems, activeItems } = load();
    expect(availableItems).toMatchObject([
      { id: 30042, labelText: 'New', isTrial: false, activatedTo: '' },
      {
        id: 30096,
        isTrial: false,
        trialDurationText: '',
        price: { value: '99', unit: 'UAH', subUnit: '/month' },
      },
    ]);
    // Three hours are added to the end: 21:00 UTC on 1 May becomes midnight UTC on 2 May.
    expect(activeItems).toMatchObject([
      { labelText: 'suspended-tariff', labelType: 'warning', activatedTo: '2024-05-02T00:00:00.000Z' },
    ]);
  });

  it('leads to the free trial from the head, for as long as there is one', () => {
    const header = { title: 'TV', headerImgSrc: '', buttonText: '', tariffId: '', sliderData: [] };
    expect(service.updateTarnelloTvHeaderData(header, load())).toMatchObject({
      tariffId: '30042',
      buttonText: 'try-free',
    });
    // With its trial running, 30042 moves to the active tariffs, so the head finds no main tariff
    // to order and offers the choice instead.
    subscriptions = [{ state: 'TRIAL', moShortNumber: '30042' }];
    expect(service.updateTarnelloTvHeaderData(header, load())).toMatchObject({
      tariffId: '',
      buttonText: 'choose-tariff',
    });
  });
});
