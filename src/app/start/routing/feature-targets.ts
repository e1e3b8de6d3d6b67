/*
 * Builds a table of named functions that each fetch one service and call it; three import theirs
 * on demand, and only 'migration-top-up' passes a query on.
 */
import { Injector, inject } from '@angular/core';
import { NumberPurchaseService } from '../../sales/services/begin/number-purchase.service';

/** How links, pushes and reminders open things within features, whose code is loaded only then. */
export const featureTargets = () => {
  // Taken while the table is built, as inject() works only in an injection context, which is gone
  // when a target runs later or resumes after an import.
  const injector = inject(Injector);
  return {
    'auto-payment': async () => {
      const { AutoPaymentLinkService } =
        await import('../../auto-payments/services/auto-payment-link.service');
      await injector.get(AutoPaymentLinkService).follow();
    },
    'buy-number': async () => injector.get(NumberPurchaseService).open(),
    'diia-return': async () => {
      const { DiiaReturnService } = await import('../../verification/services/diia-return.service');
      await injector.get(DiiaReturnService).follow();
    },
    'migration-top-up': async (query: string) => {
      const { MigrationTopUpService } = await import('../../migration/services/migration-top-up.service');
      await injector.get(MigrationTopUpService).follow(query);
    },
  };
};
