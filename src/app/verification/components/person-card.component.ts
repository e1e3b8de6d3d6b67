/*
 * Lays out a person's data as pairs of name and value in a card, both run through the translation
 * pipe. A row without a value keeps its name and shows an empty text, so the pipe gets no missing
 * key.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RkCardComponent } from '../../kit/card/rk-card.component';
import { PersonRow } from '../tables/person';

/** Shows the person's data from the document, so that the person can check them. */
@Component({
  selector: 'app-person-card',
  imports: [RkCardComponent, TranslatePipe],
  template: `
    <rk-card>
      <dl>
        @for (row of rows(); track row.name) {
          <div>
            <dt>{{ row.name | translate }}</dt>
            <dd>{{ row.value ? (row.value | translate) : '' }}</dd>
          </div>
        }
      </dl>
    </rk-card>
  `,
  styles: `
    :host {
      display: block;
      width: 100%;
    }

    dl {
      display: grid;
      gap: var(--space-16);
      margin: 0;
      padding: var(--space-16);
    }

    dt {
      color: var(--color-text-muted);
      font: var(--type-small);
    }

    dd {
      margin: 0;
      overflow-wrap: anywhere;
    }
  `,
})
export class PersonCardComponent {
  /**
   * Names have to differ within one list, because the template tracks the rows by name.
   */
  readonly rows = input.required<readonly PersonRow[]>();
}
