import { Service, inject } from '@angular/core';
import { Observable, defer, map, switchMap } from 'rxjs';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { toPageAddress } from './page-address';

/** Shows the pages of the payment provider, on which cards and bank codes are entered. */
@Service()
export class ProviderPageService {
  private readonly drawers = inject(DrawerService);

  /**
   * Opens the page above the app. Ends when it is closed, without a result: only the payment's state or the
   * list of cards tells that. `whenGoneOn` is called once the payer may have agreed. Fails if it is no web
   * address.
   */
  openProviderPage(href: string, whenGoneOn?: () => void): Observable<void> {
    return defer(() => {
      const frameUrl = toPageAddress(href);
      if (!frameUrl) throw new Error('The provider has no page to show');
      return import('../components/payment/payment.component');
    }).pipe(
      switchMap(({ PaymentComponent }) =>
        this.drawers.init(PaymentComponent, {
          isDismissible: true,
          isBackdropDismissible: false,
          isFill: true,
          bindings: { frameUrl: href, whenGoneOn },
        }),
      ),
      map(() => undefined),
    );
  }
}
