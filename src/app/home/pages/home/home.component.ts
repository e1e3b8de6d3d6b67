import { Component, inject } from '@angular/core';
import { SplashService } from '../../../core/account/splash.service';
import { SessionService } from '../../../core/session/session.service';
import { FormatPhonePipe } from '../../../kit/pipes/format-phone.pipe';
import { NavigationPanelComponent } from '../../components/navigation-panel/navigation-panel.component';

/** The first screen after sign-in. */
@Component({
  selector: 'app-home',
  imports: [FormatPhonePipe, NavigationPanelComponent],
  template: `
    <main class="home">
      <p>{{ number | formatPhone }}</p>
    </main>
    <app-navigation-panel id="main-navigation-panel" />
  `,
})
export class HomeComponent {
  protected readonly number = inject(SessionService).getSession() ?? '';

  constructor() {
    inject(SplashService).setSplashAnimationState(false);
  }
}
