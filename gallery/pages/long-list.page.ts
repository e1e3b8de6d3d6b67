import { Component } from '@angular/core';
import { RkListItemComponent } from '../../src/app/kit/list-item/rk-list-item.component';

/** As many rows as a large phone book shows; the bench measures how it scrolls. */
@Component({
  selector: 'gallery-long-list',
  imports: [RkListItemComponent],
  template: `
    @for (row of rows; track row.number) {
      <rk-list-item [title]="row.name" [subtitle]="row.number" [avatarConfig]="row" />
    }
  `,
})
export class LongListPage {
  private readonly names = ['Олена Коваль', 'Майстер із ремонту холодильників', 'Мама', 'Тарас Шевчук', ''];

  protected readonly rows = Array.from({ length: 200 }, (_, index) => ({
    name: this.names[index % this.names.length],
    number: `067 123 ${String(index).padStart(2, '0').slice(0, 2)} ${String(index % 100).padStart(2, '0')} ${index}`,
  }));
}
