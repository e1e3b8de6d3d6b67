import {
  Component,
  NgModule,
  OnDestroy,
  Service,
  ViewContainerRef,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ModuleInjectorService, ON_DEMAND_FEATURES } from './module-injector.service';

let released = 0;

@Service({ autoProvided: false })
class ChatState implements OnDestroy {
  readonly name = 'chat';

  ngOnDestroy(): void {
    released++;
  }
}

@Component({ selector: 'app-feature', template: '{{ state.name }}' })
class FeatureComponent {
  protected readonly state = inject(ChatState);
}

@NgModule({ providers: [ChatState] })
class FeatureModule {
  resolveComponent() {
    return FeatureComponent;
  }
}

@Component({ selector: 'app-answer', template: '{{ currentType() }}' })
class AnswerComponent {
  readonly currentType = input('');
}

@Component({ selector: 'app-host', template: '<ng-container #place />' })
class HostComponent {
  readonly container = viewChild.required('place', { read: ViewContainerRef });
}

describe('ModuleInjectorService', () => {
  function create() {
    released = 0;
    const feature = () => Promise.resolve(FeatureModule);
    const features = {
      assistant: feature,
      chat: feature,
      addAccount: feature,
      rateApp: () => Promise.resolve(AnswerComponent),
    };
    TestBed.configureTestingModule({ providers: [{ provide: ON_DEMAND_FEATURES, useValue: features }] });
    const pages = [HostComponent, HostComponent].map((host) => TestBed.createComponent(host));
    return {
      injector: TestBed.inject(ModuleInjectorService),
      panel: pages[0].componentInstance.container(),
      dashboard: pages[1].componentInstance.container(),
      drawn: () => pages.map((page) => page.nativeElement.textContent).join('|'),
    };
  }

  it('takes the chat out of the assistant, with its services, and then everything', async () => {
    const { injector, panel, dashboard } = create();
    injector.handleNuboDashboardModuleInjection(panel);
    injector.handleChatModuleInjection(dashboard);
    await vi.waitFor(() => expect(injector.createdRefs).toEqual([panel, dashboard]));
    expect([panel.length, dashboard.length]).toEqual([1, 1]);
    injector.handleChatModuleDestruction();
    expect([panel.length, dashboard.length, released]).toEqual([1, 0, 1]);
    expect(injector.createdRefs).toEqual([panel]);
    injector.handleAllModuleRefsDestruction();
    expect([panel.length, released, injector.createdRefs.length]).toEqual([0, 2, 0]);
  });

  it('draws nothing that was given up while it was loading, and one feature for two quick taps', async () => {
    const { injector, panel } = create();
    const given = injector.handleChatModuleInjection(panel);
    injector.handleAllModuleRefsDestruction();
    await new Promise((resolve) => given.subscribe({ complete: () => resolve(null) }));
    expect(panel.length).toBe(0);
    injector.handleAddAccountModuleInjection(panel, 'home');
    injector.handleAddAccountModuleInjection(panel, 'home');
    await vi.waitFor(() => expect(injector.createdRefs.length).toBe(2));
    expect(panel.length).toBe(1);
  });

  it('tells the drawer of a rating which answer it shows', async () => {
    const { injector, panel, drawn } = create();
    injector.handleRateAppComponentInjection(panel, 'dislike');
    await vi.waitFor(() => expect(drawn()).toContain('dislike'));
  });
});
