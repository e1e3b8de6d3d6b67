import type { Operation } from '../operation.ts';
import { accountOperations } from './accounts.ts';
import { addonOperations } from './addons.ts';
import { assistantOperations } from './assistant.ts';
import { autoPaymentOperations } from './auto-payments.ts';
import { bonusOperations } from './bonuses.ts';
import { chatOperations } from './chat.ts';
import { codeOperations } from './codes.ts';
import { contentOperations } from './content.ts';
import { customerOperations } from './customer.ts';
import { diagnosticsOperations } from './diagnostics.ts';
import { eSimOperations } from './e-sim.ts';
import { historyOperations } from './history.ts';
import { identityOperations } from './identity.ts';
import { linkedNumberOperations } from './linked-numbers.ts';
import { migrationOperations } from './migration.ts';
import { moneyOperations } from './money.ts';
import { numberOperations } from './numbers.ts';
import { offerOperations } from './offers.ts';
import { paymentOperations } from './payments.ts';
import { pictureOperations } from './pictures.ts';
import { pinOperations } from './pin.ts';
import { planOperations } from './plans.ts';
import { productOrderOperations } from './product-orders.ts';
import { productOperations } from './products.ts';
import { roamingOperations } from './roaming.ts';
import { signatureOperations } from './signatures.ts';
import { simOperations } from './sim.ts';
import { statisticOperations } from './statistics.ts';
import { televisionOperations } from './television.ts';
import { tokenOperations } from './tokens.ts';
import { topUpGiftOperations } from './top-up-gifts.ts';
import { transferOperations } from './transfers.ts';

/** Every operation that the middleware knows: one file for each area. */
export const operations: readonly Operation[] = [
  ...tokenOperations,
  ...codeOperations,
  ...contentOperations,
  ...customerOperations,
  ...assistantOperations,
  ...diagnosticsOperations,
  ...linkedNumberOperations,
  ...accountOperations,
  ...pinOperations,
  ...pictureOperations,
  ...moneyOperations,
  ...bonusOperations,
  ...paymentOperations,
  ...autoPaymentOperations,
  ...transferOperations,
  ...planOperations,
  ...addonOperations,
  ...roamingOperations,
  ...historyOperations,
  ...productOperations,
  ...productOrderOperations,
  ...numberOperations,
  ...signatureOperations,
  ...identityOperations,
  ...migrationOperations,
  ...simOperations,
  ...eSimOperations,
  ...televisionOperations,
  ...offerOperations,
  ...topUpGiftOperations,
  ...chatOperations,
  ...statisticOperations,
];
