/*
 * Renders a card with one item, taps an element in it and compares what the component emits. Both
 * outputs write into the same list, so an expected value also tells that the other output kept
 * quiet and that nothing was emitted twice. An empty list means that the tap had no effect
 * outside.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { StepListItem, WhatUNeedAction, WhatUNeedBlockType } from './step-list-item';
import { StepListComponent } from './step-list.component';

/**
 * The class stands both in the markup and in `targetClass`; a link is reported only where the two
 * agree.
 */
const link = { title: 'The <a class="diia-external">Diia</a> app', targetClass: 'diia-external' };

describe('StepListComponent', () => {
  async function open(type: WhatUNeedBlockType, item: StepListItem) {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(StepListComponent);
    fixture.componentRef.setInput('items', [item]);
    fixture.componentRef.setInput('type', type);
    fixture.componentRef.setInput('actionType', WhatUNeedAction.PLANS);
    const told: unknown[] = [];
    fixture.componentInstance.triggerClick.subscribe((action) => told.push(action));
    fixture.componentInstance.triggerExternalNavigation.subscribe((target) => told.push(target));
    await fixture.whenStable();
    // A click on the element found bubbles up, so handlers on the elements around it can answer as
    // well.
    return { told, tap: (selector: string) => fixture.nativeElement.querySelector(selector).click() };
  }

  // A priced card must answer its inner button once, not a second time as a whole. In the last
  // case the item names a class that the title's markup lacks, so even a tap on the link itself
  // tells nothing.
  it.each([
    ['an action', WhatUNeedBlockType.ACTION, { title: 'Plans' }, '.texts', [WhatUNeedAction.PLANS]],
    ['a priced one', WhatUNeedBlockType.ACTION, { title: 'Max', cost: 9 }, 'button', [WhatUNeedAction.PLANS]],
    ['what only tells', WhatUNeedBlockType.STATIC, { title: 'A SIM card' }, '.texts', []],
    ['a link', WhatUNeedBlockType.STATIC, link, 'a', ['diia-external']],
    ['the words beside it', WhatUNeedBlockType.STATIC, link, '.texts', ['diia-external']],
    ['another link', WhatUNeedBlockType.STATIC, { ...link, targetClass: 'terms' }, 'a', []],
  ])('answers a tap on %s', async (_what, type, item, selector, expected) => {
    const { told, tap } = await open(type, item);
    tap(selector);
    expect(told).toEqual(expected);
  });
});
