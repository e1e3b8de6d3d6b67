import { Component, signal } from '@angular/core';
import { NuboAnimationState } from '../../src/app/kit/nubo/nubo-animation-state';
import { NuboSkinName } from '../../src/app/kit/nubo/nubo-skin';
import { NuboAnimationOptions, RkNuboComponent } from '../../src/app/kit/nubo/rk-nubo.component';

@Component({
  selector: 'gallery-nubo',
  imports: [RkNuboComponent],
  template: `
    <div class="stage">
      @for (skin of [skinName()]; track skin) {
        <rk-nubo [skinName]="skin" [animationOptions]="options()" />
      }
    </div>
    <p>
      @for (skin of skins; track skin) {
        <button type="button" (click)="skinName.set(skin)">{{ skin }}</button>
      }
    </p>
    <p>
      @for (state of states; track state) {
        <button type="button" (click)="play(state)">{{ state }}</button>
      }
    </p>
    <div class="small">
      @for (skin of skins; track skin) {
        <rk-nubo [skinName]="skin" />
      }
    </div>
  `,
  styles: `
    .stage {
      display: grid;
      place-items: center;
      height: 300px;
    }
    .stage rk-nubo {
      width: 220px;
      height: 220px;
    }
    p {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-4);
      margin: var(--space-16) 0;
    }
    button {
      border: 0;
      padding: var(--space-4) var(--space-8);
      border-radius: var(--radius-small);
      background: var(--color-surface-muted);
      font: var(--type-small);
    }
    .small {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-24);
      padding: var(--space-24);
    }
    .small rk-nubo {
      width: 68px;
      height: 68px;
    }
  `,
})
export class NuboPage {
  protected readonly skins = Object.values(NuboSkinName);
  protected readonly states = Object.values(NuboAnimationState);
  protected readonly skinName = signal(NuboSkinName.DEFAULT);
  protected readonly options = signal<NuboAnimationOptions | null>(null);

  protected play(state: NuboAnimationState): void {
    this.options.set({ state, path: state === NuboAnimationState.PATRIOTIC ? 4 : undefined });
  }
}
