/*
 * Checks the opening of drawers whose content is loaded on demand, with the real drawer service
 * drawing into the test's document. Each case gets its service from `start`, which registers the
 * loaders handed to it, and subscribes to the stream that the service returns. Covered are the way
 * from loading to result, three failures that must arrive as errors of the stream, and content
 * that is no longer wanted once loaded.
 */
import { Component, NgModule } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { lastValueFrom } from 'rxjs';
import { DrawerService } from './drawer.service';
import {
  DRAWER_MODULE_LOADERS,
  DrawerModuleLoaders,
  ModuleDrawerInjectorService,
} from './module-drawer-injector.service';

@Component({ selector: 'app-refill', template: 'top up' })
class RefillComponent {}

@NgModule()
class RefillModule {
  getComponent(): typeof RefillComponent {
    return RefillComponent;
  }
}

describe('ModuleDrawerInjectorService', () => {
  const refill = vi.fn(() => Promise.resolve(RefillModule));
  const storyWindow = () => Promise.reject(new Error('offline'));
  const start = (loaders?: DrawerModuleLoaders) => {
    // Without loaders the token stays unprovided, and looking it up throws an error that contains
    // its description.
    const providers = loaders ? [{ provide: DRAWER_MODULE_LOADERS, useValue: loaders }] : [];
    TestBed.configureTestingModule({ providers });
    return TestBed.inject(ModuleDrawerInjectorService);
  };

  it('loads at once, opens when someone listens, and hands on the result', async () => {
    const result$ = start({ refill, storyWindow }).initRefill({ isDismissible: false });
    expect(refill).toHaveBeenCalledOnce();
    // Gives the loader's resolved promise its turn, so that the drawer is missing below because
    // nobody listens, not because loading goes on.
    await Promise.resolve();
    expect(document.querySelector('rk-drawer')).toBeNull();

    const results: unknown[] = [];
    result$.subscribe((result) => results.push(result));
    expect(document.querySelector('rk-drawer app-refill')?.textContent).toBe('top up');
    TestBed.inject(DrawerService).dismiss({ event: 'submit' });
    expect(results).toEqual([{ event: 'submit' }]);
  });

  it.each([
    ['cannot be loaded', { refill, storyWindow }, 'offline'],
    ['is not known', { refill }, 'storyWindow'],
    ['is not known, like all others', undefined, 'drawer module loaders'],
  ])('tells the caller when the area %s', async (_case, loaders, message) => {
    const failure = await new Promise((resolve) => {
      start(loaders)
        .initStoryWindow(() => true)
        .subscribe({ error: resolve });
    });
    expect(String(failure)).toContain(message);
  });

  it('opens nothing that is not wanted any more when it is loaded', async () => {
    const loaders = { storyWindow: () => Promise.resolve(RefillModule) };
    const opened$ = start(loaders).initStoryWindow(() => false);
    // The filter drops the module and the stream ends empty; without the default value
    // `lastValueFrom` would reject.
    expect(await lastValueFrom(opened$, { defaultValue: 'nothing' })).toBe('nothing');
    expect(document.querySelector('rk-drawer')).toBeNull();
  });
});
