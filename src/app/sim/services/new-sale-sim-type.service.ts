import { Service, inject } from '@angular/core';
import { StorageService } from '../../core/storage/storage.service';
import { SimType } from '../../core/tables/product-order';
import { StorageKey } from '../../core/tables/storage-key';

/** On what the number of the running sale will come. */
@Service()
export class NewSaleSimTypeService {
  private readonly storage = inject(StorageService);

  get simType(): SimType {
    return this.storage.get(StorageKey.NEW_SALE_IS_ESIM_FLOW) ? SimType.ESIM : SimType.DEFAULT;
  }
}
