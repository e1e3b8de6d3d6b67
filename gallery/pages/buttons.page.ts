/*
 * Sets out the buttons and badges of the kit in their variants, to be looked at and tapped. The
 * buttons that listen share one counter, shown at the foot of the page, so a tap that gets through
 * can be seen whichever button it came from. The badges are drawn from the kit's own list of
 * types, and the one icon used is registered when the page is made.
 */
import { Component, inject, signal } from '@angular/core';
import { RkBadgeType } from '../../src/app/kit/button/rk-badge-type';
import { RkBadgeComponent } from '../../src/app/kit/button/rk-badge.component';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { RkIconButtonComponent } from '../../src/app/kit/button/rk-icon-button.component';
import { EditIcon } from '../../src/app/kit/icons/common-icons';
import { IconRegistry } from '../../src/app/kit/icons/icon-registry';

/**
 * The loops over false and true draw the same group twice, first live and then disabled. Taps on
 * the second group should leave the number below as it is, which shows that disabled stops the
 * event and does not only change the look. The buttons at work and the small disabled one have no
 * listener, so they cannot show this. A badge is captioned with its type less the first three
 * characters, so a type with a shorter prefix would lose part of its name.
 */
@Component({
  selector: 'gallery-buttons',
  imports: [RkBadgeComponent, RkButtonComponent, RkIconButtonComponent],
  template: `
    <h2>Text buttons</h2>
    @for (isDisabled of [false, true]; track isDisabled) {
      <div class="stack">
        <rk-button rk-primary [disabled]="isDisabled" (triggerClick)="count()">Поповнити рахунок</rk-button>
        <rk-button rk-secondary [disabled]="isDisabled" (triggerClick)="count()">Змінити тариф</rk-button>
        <rk-button rk-tertiary [disabled]="isDisabled" (triggerClick)="count()">Детальніше</rk-button>
        <rk-button rk-quinary [disabled]="isDisabled" (triggerClick)="count()">Оплатити гаманцем</rk-button>
        <rk-button rk-quaternary [disabled]="isDisabled" (triggerClick)="count()">Умови послуги</rk-button>
      </div>
    }
    <h2>At work</h2>
    <div class="stack">
      <rk-button rk-primary isWorking disabled>Поповнити рахунок</rk-button>
      <rk-button rk-tertiary isWorking disabled>Детальніше</rk-button>
      <rk-button rk-secondary isWorking disabled size="small">Далі</rk-button>
    </div>
    <h2>On colour</h2>
    <div class="stack colour">
      <rk-button rk-basic (triggerClick)="count()">Спробувати</rk-button>
      <rk-button rk-tertiary rk-basic (triggerClick)="count()">Не зараз</rk-button>
    </div>
    <h2>Small</h2>
    <div class="row">
      <rk-button rk-primary size="small" (triggerClick)="count()">Так</rk-button>
      <rk-button rk-tertiary size="small" (triggerClick)="count()">Скасувати</rk-button>
      <rk-button rk-secondary size="small" disabled>Далі</rk-button>
    </div>
    <h2>Icon buttons</h2>
    @for (isDisabled of [false, true]; track isDisabled) {
      <div class="row">
        <rk-icon-button
          rk-fab
          iconName="edit"
          aria-label="Змінити"
          (triggerClick)="count()"
          [disabled]="isDisabled"
        />
        <rk-icon-button
          rk-fab
          isAccent
          iconName="edit"
          aria-label="Змінити"
          (triggerClick)="count()"
          [disabled]="isDisabled"
        />
        <rk-icon-button
          rk-icon
          iconName="edit"
          aria-label="Змінити"
          (triggerClick)="count()"
          [disabled]="isDisabled"
        />
        <rk-icon-button
          rk-square
          iconName="edit"
          aria-label="Змінити"
          (triggerClick)="count()"
          [disabled]="isDisabled"
        />
        <rk-icon-button
          rk-square
          rk-secondary
          iconName="edit"
          aria-label="Змінити"
          (triggerClick)="count()"
          [disabled]="isDisabled"
        />
        <rk-icon-button
          rk-basic
          iconName="edit"
          aria-label="Змінити"
          (triggerClick)="count()"
          [disabled]="isDisabled"
        />
        <rk-icon-button
          rk-basic
          rk-square
          iconName="edit"
          aria-label="Змінити"
          (triggerClick)="count()"
          [disabled]="isDisabled"
        />
      </div>
    }
    <h2>Badges</h2>
    <div class="row">
      @for (type of badges; track type) {
        <rk-badge [type]="type">{{ type.slice(3) }}</rk-badge>
      }
    </div>
    <div class="row">
      @for (type of badges; track type) {
        <rk-badge rk-circle [type]="type">3</rk-badge>
      }
    </div>
    <p>Taps: {{ taps() }}</p>
  `,
  styles: `
    h2 {
      margin: var(--space-24) 0 var(--space-12);
      font: var(--type-heading);
    }
    .stack {
      display: grid;
      gap: var(--space-12);
      margin-bottom: var(--space-24);
    }
    .row {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-12);
      margin-bottom: var(--space-16);
    }
    .colour {
      padding: var(--space-16);
      border-radius: var(--radius);
      background: var(--color-brand);
    }
  `,
})
export class ButtonsPage {
  /**
   * Taken from the type itself, so a new kind of badge appears in both rows without a change here.
   * slice in the template needs the values to be strings.
   */
  protected readonly badges = Object.values(RkBadgeType);
  /**
   * A signal, so that the line at the foot is drawn again after each tap.
   */
  protected readonly taps = signal(0);

  /**
   * Runs before the template is drawn, so the icon is known by the time the buttons ask for
   * 'edit'. A button with another iconName needs its icon added to this list.
   */
  constructor() {
    inject(IconRegistry).registerIcon([EditIcon]);
  }

  /**
   * The new number is made from the current one within update, so taps in quick succession all
   * count.
   */
  protected count(): void {
    this.taps.update((taps) => taps + 1);
  }
}
