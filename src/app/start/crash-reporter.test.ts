import { TestBed } from '@angular/core/testing';
import { getClient } from '@sentry/angular';
import { Environment } from '../core/common/environment';
import { provideMemoryStorage } from '../core/storage/testing/memory-storage';
import { CrashReporter } from './crash-reporter';

it('reports crashes, and not which pages are opened', async () => {
  const { crashReportAddress } = Environment;
  Object.assign(Environment, { crashReportAddress: 'https://key@crashes.example/1' });
  TestBed.configureTestingModule({ providers: [provideMemoryStorage(new Map())] });
  await TestBed.inject(CrashReporter).start();
  await vi.waitFor(() => expect(getClient()?.getIntegrationByName('GlobalHandlers')).toBeDefined());
  expect(getClient()?.getIntegrationByName('BrowserSession')).toBeUndefined();
  Object.assign(Environment, { crashReportAddress });
});
