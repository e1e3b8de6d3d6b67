import { Component, NgModule } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { Observable, Subject, of } from 'rxjs';
import { MarketingCategoryService } from '../../../core/account/marketing-category.service';
import { PersonalAccountService } from '../../../core/account/personal-account.service';
import { RelatedPartyEntry } from '../../../core/account/related-party';
import { RelatedPartyService } from '../../../core/account/related-party.service';
import { ChatStoreService } from '../../../core/bus/chat-store.service';
import { SharedService } from '../../../core/bus/shared.service';
import { ModuleInjectorService, ON_DEMAND_FEATURES } from '../../../core/common/module-injector.service';
import { QuestionDrawerService } from '../../../core/common/question-drawer.service';
import { SessionService } from '../../../core/session/session.service';
import { CatalogService } from '../../../core/settings/catalog.service';
import { provideKeysAsWords } from '../../../core/settings/testing/keys-as-words';
import { DbService } from '../../../core/storage/db.service';
import { ChatStorageKey } from '../../../core/tables/chat';
import { TabKey } from '../../../core/tables/tab-key';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { PushActionCode } from '../../../device/notifications/tables/push-action-code';
import { ToasterService } from '../../../kit/toaster/toaster.service';
import { NavigationPanelComponent } from './navigation-panel.component';

const OWNER = '671112233';
const MUM = '671112244';
const phones: readonly RelatedPartyEntry[] = [
  { id: `380${OWNER}`, text: 'Мій номер' },
  { id: `380${MUM}`, text: '<b>Мама</b>', role: 'MA' },
  { id: '671119999' },
];

@Component({ selector: 'app-add-account', template: 'Adding' })
class AddAccountComponent {}

@NgModule({})
class AddAccountModule {
  resolveComponent() {
    return AddAccountComponent;
  }
}

@Component({ selector: 'app-chat', template: 'Chat' })
class ChatComponent {}

@NgModule({})
class ChatModule {
  resolveComponent() {
    return ChatComponent;
  }
}

@Component({ selector: 'app-assistant', template: 'Assistant' })
class AssistantComponent {}

@NgModule({})
class AssistantModule {
  resolveComponent() {
    return AssistantComponent;
  }
}

describe('NavigationPanelComponent', () => {
  const ask = vi.fn(() => of(undefined));
  const toaster = vi.fn();
  const open = vi.fn();
  const assistant = vi.fn(() => Promise.resolve(AssistantModule));
  let plan: Observable<unknown> = of(null);
  const features = {
    assistant,
    chat: () => Promise.resolve(ChatModule),
    addAccount: () => Promise.resolve(AddAccountModule),
  };

  function create(list: readonly RelatedPartyEntry[] | null = phones) {
    localStorage.clear();
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideKeysAsWords(),
        { provide: ON_DEMAND_FEATURES, useValue: features },
        { provide: AnalyticsService, useValue: { logEvent: vi.fn() } },
        { provide: CatalogService, useValue: { links: () => ({}), settings: () => ({}) } },
        { provide: DbService, useValue: { insert: () => of(null) } },
        { provide: MarketingCategoryService, useValue: { get: () => plan } },
        { provide: NavController, useValue: { navigateForward: open } },
        { provide: PersonalAccountService, useValue: {} },
        { provide: QuestionDrawerService, useValue: { ask } },
        { provide: RelatedPartyService, useValue: { getAvatar: () => of('') } },
        { provide: ToasterService, useValue: { init: toaster, destroy: () => {} } },
      ],
    });
    const session = TestBed.inject(SessionService);
    session.setParentSession(OWNER);
    session.setSession({ id: OWNER });
    const fixture = TestBed.createComponent(NavigationPanelComponent);
    fixture.componentRef.setInput('phones', list);
    fixture.detectChanges();
    const panel: HTMLElement = fixture.nativeElement;
    const heard: string[] = [];
    fixture.componentInstance.changeSessionTrigger.subscribe(({ id }) => heard.push(id));
    fixture.componentInstance.endSessionTrigger.subscribe(() => heard.push('end sessions'));
    fixture.componentInstance.logoutTrigger.subscribe(() => heard.push('log out'));
    return {
      fixture,
      session,
      heard,
      tap: (selector: string) => {
        panel.querySelector<HTMLElement>(selector)!.click();
        fixture.detectChanges();
      },
      shown: () => panel.querySelector('.content')!.textContent.replace(/\s+/g, ' ').trim(),
      element: panel,
    };
  }

  it('switches to another number with one tap, and shows its name as text', () => {
    const { tap, shown, heard, element } = create();
    tap('#navigation-panel-item-3');
    expect(element.querySelectorAll('app-product-accounts rk-avatar')).toHaveLength(2);
    expect(shown()).toContain('<b>Мама</b>067 111 22 44');
    tap('#product-account-item-0 rk-tray-card');
    expect(heard).toEqual([]);
    tap('#product-account-item-1 rk-tray-card');
    expect([heard, shown()]).toEqual([[`380${MUM}`], '']);
  });

  it('shows a contract its menu as soon as the plan is known, and no number before', () => {
    const answer = new Subject<null>();
    plan = answer;
    const { tap, shown, session, fixture } = create();
    tap('#navigation-panel-item-3');
    expect(shown()).not.toContain('Мама');
    session.setSegment('POP', OWNER);
    answer.next(null);
    fixture.detectChanges();
    expect(shown()).toContain('app-menu.personal-account.title');
    plan = of(null);
  });

  it('leads back to the own number when the list cannot be read', () => {
    const { tap, heard, session } = create(null);
    session.setSession({ id: MUM });
    tap('#navigation-panel-item-3');
    tap('#product-account-item-0 rk-tray-card');
    expect(heard).toEqual([OWNER]);
  });

  it('looks at the details of another number and keeps the way back', () => {
    vi.useFakeTimers();
    const { tap, heard, session, element, fixture } = create();
    tap('#navigation-panel-item-3');
    element.querySelector('#product-account-item-1')!.dispatchEvent(new Event('touchstart'));
    vi.advanceTimersByTime(700);
    fixture.detectChanges();
    tap('#product-account-item-1 rk-tray-card');
    tap('#product-account-item-1 > button');
    expect(heard).toEqual([]);
    expect([session.getSession(), session.originalAccount?.id]).toEqual([MUM, OWNER]);
    expect(open.mock.lastCall).toMatchObject(['/primary/main/profile', { queryParams: { phone: MUM } }]);
    vi.useRealTimers();
  });

  it.each([
    ['done early', true, 0],
    ['done late', true, 9000],
    ['refused', false, 0],
  ])('tells the truth about ending the sessions: %s', (_what, isDone, answerTime) => {
    vi.useFakeTimers();
    const { tap, shown, heard, fixture } = create();
    tap('#navigation-panel-item-4');
    tap('#my-numbers-menu-item-3');
    tap('#submit-button button');
    tap('#submit-button button');
    expect(heard).toEqual(['end sessions']);
    vi.advanceTimersByTime(answerTime);
    fixture.detectChanges();
    expect(shown()).not.toContain('killAllSuccess');
    TestBed.inject(SharedService).otherSessionsEnded$.next(isDone);
    vi.advanceTimersByTime(1000);
    fixture.detectChanges();
    expect(shown().includes('killAllSuccess')).toBe(isDone);
    expect(toaster).toHaveBeenCalledTimes(isDone ? 0 : 1);
    vi.useRealTimers();
  });

  it('adds a number, and goes back to the numbers although the flow is taken out right after', async () => {
    const { tap, shown, fixture } = create();
    tap('#navigation-panel-item-3');
    tap('.creation');
    tap('.creation');
    await vi.waitFor(() => expect(shown()).toBe('Adding'));
    const modules = TestBed.inject(ModuleInjectorService);
    modules.openNavPanel$.next(TabKey.NUMBERS);
    modules.handleAllModuleRefsDestruction();
    fixture.detectChanges();
    expect(shown()).toContain('tabs.menu.numbers');
    expect(fixture.componentInstance.closeOnBack()).toBe(true);
    fixture.detectChanges();
    expect([shown(), fixture.componentInstance.closeOnBack()]).toEqual(['', false]);
  });

  it('brings back a chat that was rolled up, and the assistant where there is none', async () => {
    const { tap, shown } = create();
    const store = TestBed.inject(ChatStoreService);
    for (const [isChatHidden, feature] of [
      [true, 'Chat'],
      [false, 'Assistant'],
    ] as const) {
      store.set(ChatStorageKey.isChatHidden, isChatHidden);
      tap('#navigation-panel-item-2');
      await vi.waitFor(() => expect(shown()).toBe(feature));
      TestBed.inject(ModuleInjectorService).handleAllModuleRefsDestruction();
    }
  });

  it('shows the assistant, or says that he cannot come', async () => {
    const { tap, shown, fixture } = create();
    assistant.mockRejectedValueOnce(new Error('no connection'));
    tap('#navigation-panel-item-2');
    await vi.waitFor(() => expect(toaster).toHaveBeenCalledOnce());
    expect(shown()).toBe('');
    tap('#navigation-panel-item-2');
    await vi.waitFor(() => expect(shown()).toBe('Assistant'));
    // the session ends meanwhile
    fixture.destroy();
    expect(TestBed.inject(ModuleInjectorService).createdRefs).toEqual([]);
  });

  it('explains why there can be no 21st number', () => {
    const { fixture, shown } = create(Array.from({ length: 20 }, (_, index) => ({ id: `67111220${index}` })));
    fixture.componentRef.setInput('currentPushType', PushActionCode.ADD_ACCOUNT);
    fixture.detectChanges();
    expect(ask).toHaveBeenCalledOnce();
    expect([shown(), fixture.componentInstance.currentPushType()]).toEqual(['', null]);
  });
});
