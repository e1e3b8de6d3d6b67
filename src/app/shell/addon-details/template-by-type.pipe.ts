import { Pipe, PipeTransform } from '@angular/core';
import { TemplateSection } from '../../core/settings/product-template';

/** The rows of the first section of this type. */
@Pipe({ name: 'templateByType' })
export class TemplateByTypePipe implements PipeTransform {
  transform(sections: readonly TemplateSection[] | null | undefined, type: string): TemplateSection['data'] {
    return sections?.find((section) => section.type === type)?.data;
  }
}
