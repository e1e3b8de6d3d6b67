import { JsonPipe } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { DrawerService } from '../../src/app/kit/drawer/drawer.service';
import {
  PickerColumn,
  RkWheelPickerComponent,
} from '../../src/app/kit/wheel-picker/rk-wheel-picker.component';

@Component({
  selector: 'gallery-wheel-picker',
  imports: [JsonPipe, RkWheelPickerComponent],
  template: `
    <rk-wheel-picker [columns]="columns" buttonCancelText="Скасувати" buttonConfirmText="Готово" />
    <rk-wheel-picker [columns]="columns.slice(0, 1)" />
    <button (click)="open()">In a drawer</button>
    <pre>{{ choice() | json }}</pre>
  `,
})
export class WheelPickerPage {
  private readonly drawers = inject(DrawerService);

  protected readonly choice = signal<unknown>('nothing');
  protected readonly columns: PickerColumn[] = [
    {
      name: 'month',
      selectedOptionIndex: 3,
      options: Array.from({ length: 12 }, (_, month) => ({
        text: new Date(2027, month).toLocaleString('uk', { month: 'long' }),
      })),
    },
    { name: 'year', options: [2027, 2026, 2025].map((year) => ({ text: `<b>${year}</b>`, year })) },
  ];

  protected open(): void {
    this.drawers
      .init(RkWheelPickerComponent, {
        isDismissible: false,
        bindings: { columns: this.columns, buttonCancelText: 'Скасувати', buttonConfirmText: 'Готово' },
      })
      .subscribe((result) => this.choice.set(result));
  }
}
