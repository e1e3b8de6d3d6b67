/*
 * Draws the links to the sections around an outlet for the chosen page, and keeps the theme as a
 * class on the body. The address is read once, when the component is made: bare leaves out the
 * navigation, dark starts in the dark theme. Both count by being there, whatever their value.
 */
import { Component, signal } from '@angular/core';
import { RouterLink, RouterLinkActive, RouterOutlet } from '@angular/router';
import { sections } from './sections';

/** Frame of the gallery: its pages, and the switch between the light and the dark theme. `?bare` hides it for pictures. */
@Component({
  selector: 'gallery-root',
  imports: [RouterLink, RouterLinkActive, RouterOutlet],
  template: `
    @if (!bare) {
      <nav aria-label="Gallery">
        @for (section of sections; track section.path) {
          <a [routerLink]="section.path" routerLinkActive="active">{{ section.path }}</a>
        }
        <button type="button" (click)="toggleTheme()">{{ isDark() ? 'light' : 'dark' }}</button>
      </nav>
    }
    <main><router-outlet /></main>
  `,
  styles: `
    :host {
      display: block;
      height: 100vh;
      overflow: auto;
      container: app / inline-size; // the kit's styles ask how wide the app is
    }
    nav {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-8);
      padding: var(--space-8) var(--space-16);
      border-bottom: 1px solid var(--color-line);
      font: var(--type-small);
    }
    a {
      color: var(--color-text-muted);
    }
    .active {
      color: var(--color-accent);
    }
    main {
      padding: var(--space-16);
    }
  `,
})
export class GalleryComponent {
  /**
   * Has to stand above bare, since fields are set in the order they are written.
   */
  private readonly query = new URLSearchParams(location.search);

  protected readonly sections = sections;
  protected readonly bare = this.query.has('bare');
  protected readonly isDark = signal(false);

  constructor() {
    if (this.query.has('dark')) this.toggleTheme();
  }

  protected toggleTheme(): void {
    // toggle answers whether the class is there afterwards, so the signal follows the body and the
    // button names the other theme.
    this.isDark.set(document.body.classList.toggle('dark'));
  }
}
