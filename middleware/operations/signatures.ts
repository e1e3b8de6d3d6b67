/*
 * Accepts signature images for new sales and migrations through two operations that differ only in
 * path and prefix.
 */
import { operation, PlainRefusal } from '../operation.ts';

/**
 * Derives both from one name, so they cannot drift apart: 'mytl-new-sale' gives a path with
 * 'mytl-new-sale-sign' and a prefix that matches just 'mytl-new-sale'.
 */
const signed = (process: string) => ({
  path: `/asset/api/asset/${process}-sign/base64/upload`,
  prefix: new RegExp(`^${process}$`),
});

/** Stores signatures for the orders of new numbers and contracts. */
export const signatureOperations = [signed('mytl-new-sale'), signed('mytl-prp-to-pop')].map(
  ({ path, prefix }) =>
    operation({
      method: 'POST',
      path,
      caller: 'anyone',
      headers: { accept: /^application\/json$/ },
      query: { prefix },
      body: {
        contentType: /^image\/x-png$/,
        fileName: /^sign\.png$/,
        content: /^iVBORw0KGgo[\w+/]+=*$/,
        characteristic: [{ name: /^(orderId|externalId)$/, value: 'text', 'valueType?': /^string$/ }],
      },
      answer: ({ body, operator }) => {
        const id = body.characteristic.find(({ name }) => name === 'orderId')?.value ?? '';
        // Either store may know the order, so it is refused only when both lack it.
        if (!operator.newSales.find(id) && !operator.migrations.find(id))
          throw new PlainRefusal(400, 'error.product.order.not.found');
        return { key: operator.signatures.keep(id) };
      },
    }),
);
