import { Service, inject } from '@angular/core';
import { Observable, defer, map, switchMap } from 'rxjs';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { toPageAddress } from './page-address';

/** Shows the pages of the payment provider, on which cards and bank codes are entered. */
@Service()
export class ProviderPageService {
  private readonly drawers = inject(DrawerService);

  /**
   * Opens a web page above the app, and ends without a result when it is closed: ask the operator for that.
   * `whenGoneOn` is called once the payer may have agreed.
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
