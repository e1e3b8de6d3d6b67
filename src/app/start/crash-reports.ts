import { browserTracingIntegration, captureException, init as initPage, setUser } from '@sentry/angular';
import { init } from '@sentry/capacitor';
import { Environment } from '../core/common/environment';
import { maskSecrets } from '../core/common/secret-mask';
import { IGNORED_ERRORS } from '../core/tables/ignored-errors';

const MAX_BREADCRUMBS = 100;

/** Starts the crash reporter, and answers a function that reports an error. */
export function startReports(subscriber: string): (error: unknown) => void {
  const { isProduction, version, androidBuildVersion } = Environment;
  init(
    {
      dsn: Environment.crashReportAddress,
      release: `${Environment.crashReportReleasePrefix}${version}`,
      environment: isProduction ? 'production' : 'development',
      dist: String(androidBuildVersion),
      ignoreErrors: [...IGNORED_ERRORS],
      sampleRate: isProduction ? 0.1 : 1,
      // reports crashes only: the phone's own part would log every address, with PUKs and codes in it
      maxBreadcrumbs: 0,
      tracesSampleRate: 0,
      enableCaptureFailedRequests: false,
      // the reporter would send the address of every page
      enableAutoSessionTracking: false,
      attachStacktrace: true,
      integrations: [browserTracingIntegration()],
      // addresses may carry codes and tokens
      beforeBreadcrumb: (breadcrumb) => maskSecrets(breadcrumb),
      beforeSend: (event) => maskSecrets(event),
      beforeSendTransaction: (event) => maskSecrets(event),
    },
    (options: object) =>
      initPage({
        ...options,
        maxBreadcrumbs: MAX_BREADCRUMBS,
        tracesSampleRate: isProduction ? 0.25 : 0,
      }),
  );
  setUser({ id: subscriber });
  return captureException;
}
