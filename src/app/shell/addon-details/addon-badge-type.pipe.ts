import { Pipe, PipeTransform } from '@angular/core';
import { RkBadgeType } from '../../kit/button/rk-badge-type';
import { AddonView, addonBadgeType } from './addon-view';

/** How urgent the badge of an add-on looks. */
@Pipe({ name: 'addonBadgeType' })
export class AddonBadgeTypePipe implements PipeTransform {
  transform(addon: AddonView | null | undefined): RkBadgeType | undefined {
    return addonBadgeType(addon);
  }
}
