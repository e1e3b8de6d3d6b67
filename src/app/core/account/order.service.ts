/*
 * Turns calls about product orders into HTTP requests for the transporter. The public methods
 * choose only the verb, the address and the content; the private send adds the flags they share
 * and passes the answer on. Orders are addressed either by a path ending in their id or by an
 * operation path with an {id} slot, and both encode the id.
 */
import { Service, inject } from '@angular/core';
import { Observable, map, take } from 'rxjs';
import { toAddress } from '../middleware/address';
import { HTTP_PATHS } from '../middleware/http-paths';
import { TransporterService } from '../middleware/transporter.service';
import { ContentType, HttpMethod } from '../tables/http';
import { ProductOrder } from '../tables/product-order';

export interface OrderReference {
  readonly orderId: string;
  readonly externalId?: string;
}

/**
 * The middleware's orders. They are a guest's, or the owner's for as long as one is signed in, whatever number is on view.
 * Each call answers once, and one that was not sent has failed.
 */
@Service()
export class OrderService {
  private readonly transporter = inject(TransporterService);

  createOrder(order: ProductOrder): Observable<ProductOrder> {
    return this.send(HttpMethod.POST, HTTP_PATHS.PRODUCT_ORDER, { body: order });
  }

  /** Changes only what the order names; the answer is the whole order. */
  updateOrder(id: string, changes: ProductOrder): Observable<ProductOrder> {
    return this.send(HttpMethod.PATCH, addressOf(id), { body: changes });
  }

  /**
   * A missing external id is still handed over as an empty text here, while submitOrder and
   * rejectOrder leave it out of the address.
   */
  getOrder({ orderId, externalId = '' }: OrderReference): Observable<ProductOrder> {
    return this.send(HttpMethod.GET, addressOf(orderId), { params: { externalId } });
  }

  submitOrder({
    orderId,
    externalId,
    additionalBody = {},
  }: OrderReference & { readonly additionalBody?: object }): Observable<ProductOrder> {
    const url = operationOf(HTTP_PATHS.SUBMIT_ORDER, orderId, externalId);
    // The caller's fields are spread last, so an additionalBody with its own maxParallelExecutions
    // replaces the 0.
    return this.send(HttpMethod.POST, url, { body: { maxParallelExecutions: 0, ...additionalBody } });
  }

  rejectOrder({ orderId, externalId }: OrderReference): Observable<ProductOrder> {
    const url = operationOf(HTTP_PATHS.REJECT_ORDER, orderId, externalId);
    return this.send(HttpMethod.PUT, url, { params: { maxParallelExecutions: 1 } }, ContentType.ALL);
  }

  private send(
    method: HttpMethod,
    url: string,
    content: { readonly body?: unknown; readonly params?: Readonly<Record<string, unknown>> },
    accept: ContentType = ContentType.JSON,
  ): Observable<ProductOrder> {
    const request = { url, headers: { accept }, ...content, isForceMode: true, isParentRequest: true };
    return this.transporter.of<ProductOrder>(method, request).pipe(
      take(1),
      map((answer) => {
        // Only null is turned into an error; any other answer passes through unchanged.
        if (answer === null) throw new Error('The order was not sent');
        return answer;
      }),
    );
  }
}

function addressOf(id: string): string {
  return `${HTTP_PATHS.PRODUCT_ORDER}/${encodeURIComponent(id)}`;
}

/**
 * Only the first {id} is replaced. Encoding keeps an id such as a/b within one path segment, as
 * a%2Fb, and also encodes $, which replace would otherwise read as a pattern.
 */
function operationOf(path: string, id: string, externalId?: string): string {
  return toAddress(path.replace('{id}', encodeURIComponent(id)), externalId ? { externalId } : undefined);
}
