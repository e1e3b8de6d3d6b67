/*
 * Draws an icon, a heading, a text and up to three buttons from the inputs, and closes the
 * surrounding bubble once a button is tapped. The icon and the buttons are left out when their
 * input is empty. The buttons share one method, which hands the caption of the tapped one to the
 * injected `DrawerRef` as the result.
 */
import { Component, computed, inject, input } from '@angular/core';
import { RkButtonComponent } from '../button/rk-button.component';
import { DrawerRef } from '../drawer/drawer-ref';
import { RkImageComponent } from '../image/rk-image.component';
import { RkVoiceResult } from './voice-result';

/** What the assistant says in a bubble, with up to three answers. */
@Component({
  selector: 'rk-voice-card',
  imports: [RkButtonComponent, RkImageComponent],
  template: `
    @if (icon()) {
      <rk-image [name]="icon()" [size]="80" />
    }
    <h2 [innerHTML]="title()"></h2>
    <p [innerHTML]="description()"></p>
    @if (hasButtons()) {
      <div class="buttons">
        @if (primaryButtonText(); as text) {
          <rk-button rk-primary size="small" (triggerClick)="answer(text)">{{ text }}</rk-button>
        }
        @if (secondaryButtonText(); as text) {
          <rk-button rk-secondary size="small" (triggerClick)="answer(text)">{{ text }}</rk-button>
        }
        @if (tertiaryButtonText(); as text) {
          <rk-button rk-tertiary size="small" (triggerClick)="answer(text)">{{ text }}</rk-button>
        }
      </div>
    }
  `,
  styleUrl: './rk-voice-card.component.scss',
})
export class RkVoiceCardComponent {
  readonly icon = input('');
  /** Markup, like the description. */
  readonly title = input('');
  readonly description = input('');
  readonly primaryButtonText = input('');
  readonly secondaryButtonText = input('');
  readonly tertiaryButtonText = input('');

  private readonly voice = inject<DrawerRef<RkVoiceResult>>(DrawerRef);

  /**
   * With three empty captions the row itself is left out too, not just the buttons in it.
   */
  protected readonly hasButtons = computed(
    () => !!(this.primaryButtonText() || this.secondaryButtonText() || this.tertiaryButtonText()),
  );

  /**
   * The caption is the answer, so two buttons with equal captions cannot be told apart in the
   * result.
   */
  protected answer(event: string): void {
    this.voice.dismiss({ event });
  }
}
