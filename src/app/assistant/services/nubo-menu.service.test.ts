/*
 * Checks where the menu service leads and which questions it offers. The collaborators are
 * replaced by fakes that write their calls into one list, `opened`, so a case can compare both the
 * calls and their order. `links` and `isAvailable` stand for the catalog and the chat module, and
 * are changed during a test.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { ModuleInjectorService } from '../../core/common/module-injector.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { BrowserService } from '../../device/browser.service';
import { RedirectionService } from '../../device/links/redirection.service';
import { PushNotificationService } from '../../device/notifications/push-notification.service';
import { NuboMenuService } from './nubo-menu.service';

describe('NuboMenuService', () => {
  // Returns undefined until told otherwise, so the chat counts as unavailable at first.
  const isAvailable = vi.fn();
  const links = signal<Record<string, { name: string; link: string }>>({});
  let opened: unknown[];
  let menu: NuboMenuService;

  beforeEach(() => {
    links.set({ TarnelloShops: { name: '', link: 'https://tarnello.example/shops' } });
    opened = [];
    // Makes a fake that records its label and arguments. It returns an observable because `open`
    // subscribes to the result of the browser.
    const note =
      (where: string) =>
      (...what: unknown[]) => {
        opened.push([where, ...what]);
        return of(true);
      };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: BrowserService, useValue: { openBrowser: note('browser') } },
        { provide: CatalogService, useValue: { settings: () => ({}), links } },
        {
          provide: ModuleInjectorService,
          useValue: { isAvailable, handleAllModuleRefsDestruction: () => opened.push('closed') },
        },
        { provide: NavController, useValue: { navigateForward: note('page') } },
        { provide: PushNotificationService, useValue: { setActionsSubject: note('home') } },
        { provide: RedirectionService, useValue: { urlMapper: note('link') } },
      ],
    });
    menu = TestBed.inject(NuboMenuService);
  });

  // The first row shows that the query plays no part: "from=expenses" does not lead to the
  // expenses. "closed" after "link" fixes the order in which the assistant is left, and the last
  // row shows that an unknown link is passed on unchanged.
  it.each([
    ['/availableTariffs?from=expenses', [['link', '/change-tariff', 1000], 'closed']],
    ['/availableServices', [['link', '/all-services', 1000], 'closed']],
    ['/expenses', [['link', '/expenses', 1000], 'closed']],
    ['/MA', [['home', { type: 'MobAppMA' }]]],
    ['/TarnelloShops', [['browser', 'https://tarnello.example/shops']]],
    ['/widgets/', [['link', '/widgets/', 1000], 'closed']],
  ])('follows %s', (link, expected) => {
    menu.open(link);
    expect(opened).toEqual(expected);
  });

  it('offers in order what leads somewhere', () => {
    // The priority may be a number or a text. '10' has to sort after 9, which a comparison of
    // texts would reverse.
    const question = (id: number, link: string, priority?: number | string) => ({
      id,
      link,
      priority,
      question: 'Де?',
    });
    const offered = () =>
      menu
        .offer([
          question(1, '/expenses'),
          question(2, '/simOperations', '10'),
          question(3, '/chat?topic=expenses', 1),
          question(4, '/TarnelloShops', 9),
          question(5, '', 0),
          { ...question(6, '/expenses', 0), question: '' },
        ])
        .map(({ id }) => id);
    // The chat (3) is unavailable, 5 has no link and 6 has no text. The rest follow by priority 9,
    // '10' and none, so a question without a priority comes last.
    expect(offered()).toEqual([4, 2, 1]);
    isAvailable.mockReturnValue(true);
    // Takes away the address of the shops after the service was created: 4 drops out, and the chat
    // with priority 1 now leads.
    links.set({});
    expect(offered()).toEqual([3, 2, 1]);
  });
});
