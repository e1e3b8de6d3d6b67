import { Component, inject, signal } from '@angular/core';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { DrawerService } from '../../src/app/kit/drawer/drawer.service';
import { RkSideNuboComponent } from '../../src/app/kit/side-nubo/rk-side-nubo.component';

@Component({
  selector: 'gallery-side-nubo',
  imports: [RkButtonComponent, RkSideNuboComponent],
  template: `
    <rk-button rk-secondary (triggerClick)="again()">Ще раз</rk-button>
    <p>{{ events().join(', ') }}</p>
    @for (round of [round()]; track round) {
      <rk-side-nubo
        description="Маємо для вас <b>10 ГБ</b> у подарунок. Показати?"
        [detailsTemplate]="details"
        (triggerFullState)="log('full')"
        (triggerAutoFullState)="log('auto full')"
        (triggerAutoClose)="log('auto close')"
        (triggerDetails)="log('details')"
        (triggerCloseDetails)="log('details closed')"
      />
    }
    <ng-template #details>
      <section>
        <h2>10 ГБ за п’ять хвилин</h2>
        <p>Поповніть рахунок на 100 грн до кінця тижня, і гігабайти ваші.</p>
        <rk-button rk-primary (triggerClick)="drawers.dismiss({ event: 'submit' })">Поповнити</rk-button>
      </section>
    </ng-template>
  `,
  styles: `
    section {
      display: grid;
      gap: var(--space-16);
      padding: var(--space-24) var(--space-16);
      text-align: center;
    }
    h2 {
      font: var(--type-heading);
    }
  `,
})
export class SideNuboPage {
  protected readonly drawers = inject(DrawerService);
  protected readonly events = signal<readonly string[]>([]);
  protected readonly round = signal(0);

  protected again(): void {
    this.events.set([]);
    this.round.update((round) => round + 1);
  }

  protected log(event: string): void {
    this.events.update((events) => [...events, event]);
  }
}
