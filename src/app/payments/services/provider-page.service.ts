import { Service, inject } from '@angular/core';
import { Observable, defer, map, switchMap } from 'rxjs';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { toPageAddress } from './page-address';

/** Shows the pages of the payment provider, on which cards and bank codes are entered. */
@Service()
export class ProviderPageService {
  private readonly drawers = inject(DrawerService);

  /**
   * Opens the page over the app and answers once it was closed, whatever was done there: only the status of the payment
   * or the list of cards tells that. `whenGoneOn` is called once the payer has got past its first page, or has looked
   * into another app. Fails at once for what is no address of the web.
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
