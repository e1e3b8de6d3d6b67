import { browserTracingIntegration, captureException, init as initPage, setUser } from '@sentry/angular';
import { init } from '@sentry/capacitor';
import { Environment } from '../core/common/environment';
import { maskSecrets } from '../core/common/secret-mask';
import { IGNORED_ERRORS } from '../core/tables/ignored-errors';

const MAX_BREADCRUMBS = 100;

/** Begins to report what goes wrong, and answers with the way to do so. */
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
      // The phone's own part would note every address as it is, with PUKs and codes: it reports crashes alone.
      maxBreadcrumbs: 0,
      tracesSampleRate: 0,
      enableCaptureFailedRequests: false,
      // a session is counted at every page, and names it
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
