import { TestBed } from '@angular/core/testing';
import { getClient } from '@sentry/angular';
import { Environment } from '../core/common/environment';
import { provideMemoryStorage } from '../core/storage/testing/memory-storage';
import { CrashReporter } from './crash-reporter';

it('lets the phone’s part report crashes, and note no addresses', async () => {
  const nativePromise = vi.fn((_plugin: string, _operation: string, _options: object) =>
    Promise.resolve(true),
  );
  const methods = ['initNativeSdk', 'setUser', 'setExtra', 'setTag', 'setContext', 'addBreadcrumb'];
  vi.stubGlobal('androidBridge', {});
  vi.stubGlobal('Capacitor', {
    getPlatform: () => 'android',
    PluginHeaders: [
      { name: 'SentryCapacitor', methods: methods.map((name) => ({ name, rtype: 'promise' })) },
    ],
    nativePromise,
  });
  const { crashReportAddress } = Environment;
  Object.assign(Environment, { crashReportAddress: 'https://key@crashes.example/1' });
  TestBed.configureTestingModule({ providers: [provideMemoryStorage(new Map())] });

  await TestBed.inject(CrashReporter).start();
  await vi.waitFor(() => expect(getClient()?.getOptions().maxBreadcrumbs).toBeGreaterThan(0));
  const [, , call] = nativePromise.mock.calls.find(([, operation]) => operation === 'initNativeSdk') ?? [];
  expect(call).toMatchObject({
    options: { maxBreadcrumbs: 0, tracesSampleRate: 0, enableCaptureFailedRequests: false },
  });
  Object.assign(Environment, { crashReportAddress });
  vi.unstubAllGlobals();
});
