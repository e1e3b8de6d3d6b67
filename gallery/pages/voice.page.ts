import { Component, inject, signal } from '@angular/core';
import { RkButtonComponent } from '../../src/app/kit/button/rk-button.component';
import { RkVoiceCardComponent } from '../../src/app/kit/voice/rk-voice-card.component';
import { RkVoiceService } from '../../src/app/kit/voice/rk-voice.service';

const question = {
  icon: 'heart_hi_light',
  title: 'Вам подобається «Мій Tarnello»?',
  primaryButtonText: 'Так',
  secondaryButtonText: 'Ні',
};

@Component({
  selector: 'gallery-voice',
  imports: [RkButtonComponent],
  template: `
    <section>
      <rk-button rk-secondary (triggerClick)="ask(place)">Дві відповіді</rk-button>
      <rk-button rk-secondary (triggerClick)="ask(place, 'Більше не запитувати')">Три відповіді</rk-button>
      <p>{{ answer() }}</p>
    </section>
    <div #place></div>
  `,
  styles: `
    section {
      display: grid;
      gap: var(--space-16);
    }
    div {
      position: fixed;
      inset: auto 0 115px;
    }
  `,
})
export class VoicePage {
  protected readonly answer = signal('');

  private readonly bubbles = inject(RkVoiceService);

  protected ask(place: HTMLElement, tertiaryButtonText = ''): void {
    this.bubbles
      .init(RkVoiceCardComponent, place, { ...question, tertiaryButtonText })
      .subscribe((result) => this.answer.set(String(result?.event)));
  }
}
