import { ErrorHandler, Service, inject } from '@angular/core';
import { Environment } from '../core/common/environment';
import { StorageService } from '../core/storage/storage.service';
import { StorageKey } from '../core/tables/storage-key';

/** Sends uncaught errors to the crash reporter. Its code comes after the first screen; what happens before waits for it. */
@Service()
export class CrashReporter implements ErrorHandler {
  private readonly storage = inject(StorageService);
  private readonly waiting: unknown[] = [];
  private report?: (error: unknown) => void;
  private isStarted = false;

  handleError(error: unknown): void {
    console.error(error);
    if (this.report) this.report(error);
    else if (Environment.crashReportAddress) this.waiting.push(error);
  }

  async start(): Promise<void> {
    if (this.isStarted || !Environment.crashReportAddress) return;
    this.isStarted = true;
    const { startReports } = await import('./crash-reports');
    const report = startReports(this.storage.get<string>(StorageKey.SESSION) ?? 'anonymous');
    this.report = report;
    for (const error of this.waiting.splice(0)) report(error);
  }
}
