import { Service, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, switchMap } from 'rxjs';
import { fetchOnce } from '../../../core/common/fetch-once';
import { WordingService } from '../../../core/settings/wording.service';
import { LinkKey } from '../../../core/tables/link-key';
import { DrawerDismissResult } from '../../../kit/drawer/drawer-options';
import { DrawerService } from '../../../kit/drawer/drawer.service';
import { LoanIcon } from '../../../kit/icons/app-icons';
import { IconRegistry } from '../../../kit/icons/icon-registry';
import type { InfoDrawerItem } from '../../../shell/info/info-drawer.component';
import { DiiaAppService } from '../../../verification/services/diia-app.service';

/** Tells what a contract is good for, and how it is signed without a visit to a shop. */
@Service()
export class ContractAdvantagesService {
  private readonly diia = inject(DiiaAppService);
  private readonly drawers = inject(DrawerService);
  private readonly icons = inject(IconRegistry);
  private readonly translate = inject(TranslateService);
  private readonly wording = inject(WordingService);

  private readonly drawer$ = fetchOnce(() => import('../../../shell/info/info-drawer.component'));

  show(): Observable<DrawerDismissResult | undefined> {
    this.icons.registerIcon([LoanIcon]);
    const items: InfoDrawerItem[] = [
      { ...this.wording.getWording(LinkKey.ADVANTAGES_OF_POP_CONNECTION), iconName: LoanIcon.name },
      { ...this.wording.getWording(LinkKey.DIYA_AGREEMENT_INFORMATION), imageUrl: this.diia.picture },
    ];
    return this.drawer$.pipe(
      switchMap(({ InfoDrawerComponent }) =>
        this.drawers.init(InfoDrawerComponent, {
          title: this.translate.instant('plans.info.contract-number'),
          isDismissible: true,
          bindings: { items, isShowButton: true },
        }),
      ),
    );
  }
}
