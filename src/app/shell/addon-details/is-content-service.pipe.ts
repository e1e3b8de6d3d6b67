import { Pipe, PipeTransform } from '@angular/core';
import { AddonView, isContentService } from './addon-view';

@Pipe({ name: 'isContentService' })
export class IsContentServicePipe implements PipeTransform {
  transform(addon: Pick<AddonView, 'category'> | null | undefined): boolean {
    return isContentService(addon);
  }
}
