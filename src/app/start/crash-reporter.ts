import { ErrorHandler, Service, inject } from '@angular/core';
import { Environment } from '../core/common/environment';
import { maskSecrets } from '../core/common/secret-mask';
import { StorageService } from '../core/storage/storage.service';
import { IGNORED_ERRORS } from '../core/tables/ignored-errors';
import { StorageKey } from '../core/tables/storage-key';

const MAX_BREADCRUMBS = 100;

type Reporter = (error: unknown) => void;

/** Sends uncaught errors to the crash reporter. Its code comes after the first screen; what happens before waits for it. */
@Service()
export class CrashReporter implements ErrorHandler {
  private readonly storage = inject(StorageService);
  private readonly waiting: unknown[] = [];
  private report?: Reporter;
  private isStarted = false;

  handleError(error: unknown): void {
    console.error(error);
    if (this.report) this.report(error);
    else if (Environment.crashReportAddress) this.waiting.push(error);
  }

  async start(): Promise<void> {
    if (this.isStarted || !Environment.crashReportAddress) return;
    this.isStarted = true;
    const [{ init }, angular] = await Promise.all([import('@sentry/capacitor'), import('@sentry/angular')]);
    const { isProduction, version, androidBuildVersion } = Environment;
    init(
      {
        dsn: Environment.crashReportAddress,
        release: `${Environment.crashReportReleasePrefix}${version}`,
        environment: isProduction ? 'production' : 'development',
        dist: String(androidBuildVersion),
        ignoreErrors: [...IGNORED_ERRORS],
        sampleRate: isProduction ? 0.1 : 1,
        // The phone's own part would note every address as it is, with PUKs and codes: it reports crashes alone.
        maxBreadcrumbs: 0,
        tracesSampleRate: 0,
        enableCaptureFailedRequests: false,
        // a session is counted at every page, and names it
        enableAutoSessionTracking: false,
        attachStacktrace: true,
        integrations: [angular.browserTracingIntegration()],
        // addresses may carry codes and tokens
        beforeBreadcrumb: (breadcrumb) => maskSecrets(breadcrumb),
        beforeSend: (event) => maskSecrets(event),
        beforeSendTransaction: (event) => maskSecrets(event),
      },
      (options: object) =>
        angular.init({
          ...options,
          maxBreadcrumbs: MAX_BREADCRUMBS,
          tracesSampleRate: isProduction ? 0.25 : 0,
        }),
    );
    angular.setUser({ id: this.storage.get<string>(StorageKey.SESSION) ?? 'anonymous' });
    this.report = (error) => angular.captureException(error);
    this.waiting.splice(0).forEach(this.report);
  }
}
