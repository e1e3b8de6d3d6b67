/*
 * Tests the dashboard together with the real module injector and shared service, while the feature
 * modules, questions and analytics are fakes. A small host component lends the container into
 * which the dashboard is injected, and the dashboard in turn lends its own container to the chat.
 * The tests follow the text of the host, which shows which of the two is on screen.
 */
import { Component, NgModule, ViewContainerRef, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { SharedService } from '../../../core/bus/shared.service';
import { ModuleInjectorService, ON_DEMAND_FEATURES } from '../../../core/common/module-injector.service';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { FaqService } from '../../services/faq.service';
import { NuboMenuService } from '../../services/nubo-menu.service';
import { FaqQuestion } from '../../tables/faq';
import { NuboDashboardComponent } from './nubo-dashboard.component';

@Component({ selector: 'app-chat', template: 'Chat' })
class ChatComponent {}

@NgModule({})
class ChatModule {
  resolveComponent() {
    return ChatComponent;
  }
}

@NgModule({})
class AssistantModule {
  resolveComponent() {
    return NuboDashboardComponent;
  }
}

/**
 * Hosts an empty container, as the injector needs a ViewContainerRef to create the dashboard in.
 */
@Component({ selector: 'app-panel', template: '<ng-container #place />' })
class PanelComponent {
  readonly place = viewChild.required('place', { read: ViewContainerRef });
}

describe('NuboDashboardComponent', () => {
  const questions: FaqQuestion[] = [{ id: 20160703, question: 'Напишіть нам', link: '/chat' }];
  // Shared by the tests, so open() clears its calls first; otherwise the count of the first test
  // would carry over into the next.
  const chat = vi.fn(() => Promise.resolve(ChatModule));

  async function open() {
    chat.mockClear();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: ActivatedRoute, useValue: {} },
        { provide: AnalyticsService, useValue: { logEvent: () => {} } },
        { provide: FaqService, useValue: { getFaq: () => of({ questions }) } },
        { provide: NuboMenuService, useValue: { offer: (list: FaqQuestion[]) => list } },
        {
          provide: ON_DEMAND_FEATURES,
          useValue: { assistant: () => Promise.resolve(AssistantModule), chat },
        },
      ],
    });
    const panel = TestBed.createComponent(PanelComponent);
    const modules = TestBed.inject(ModuleInjectorService);
    modules.handleNuboDashboardModuleInjection(panel.componentInstance.place());
    const element: HTMLElement = panel.nativeElement;
    // The module arrives through a promise, so change detection is repeated until the dashboard
    // has drawn some text.
    await vi.waitFor(() => {
      panel.detectChanges();
      expect(element.textContent).not.toBe('');
    });
    // Runs change detection before reading, so that the text reflects the latest signals.
    const shown = () => {
      panel.detectChanges();
      return element.textContent;
    };
    return { modules, element, shown };
  }

  it('gives its place to one chat, however often the card is tapped, and takes it back', async () => {
    const { modules, element, shown } = await open();
    await vi.waitFor(() => expect(shown()).toContain('Напишіть нам'));
    const card = element.querySelector<HTMLElement>('rk-link-card')!;
    card.click();
    // The second tap comes before the chat's promise can settle, so it meets the loading flag and
    // not a finished chat.
    card.click();
    await vi.waitFor(() => expect(shown()).toBe('Chat'));
    expect(chat).toHaveBeenCalledOnce();

    modules.handleChatModuleDestruction();
    // No translations are loaded, so the translation key itself appears as text.
    expect(shown()).toContain('nubo.greeting');
    // Closing destroys the dashboard as well, which leaves the host empty.
    element.querySelector<HTMLElement>('rk-icon-button button')!.click();
    expect(shown()).toBe('');
  });

  it('opens the chat that a link asks for, once', async () => {
    const { shown } = await open();
    const shared = TestBed.inject(SharedService);
    shared.setRedirectUrlData({ name: 'chat', value: '' });
    await vi.waitFor(() => expect(shown()).toBe('Chat'));
    // A late subscriber receives null, which proves that the link was used up and cannot open the
    // chat again.
    const waiting = vi.fn();
    shared.getRedirectUrlData().subscribe(waiting);
    expect(waiting).toHaveBeenCalledWith(null);
  });
});
