import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AddonDetailsTemplateComponent } from './addon-details-template.component';
import { AddonView, addonBadgeType } from './addon-view';

const GIFTS = {
  type: 'GIFT',
  data: [
    { title: 'second', order: 2 },
    { title: 'first', order: 1 },
  ],
};
const SERVICE = { type: 'SERVICE', data: [{ title: 'Kino', iconLight: 'kino.png' }] };
const DESCRIPTION = [
  { title: 'Channels', items: [{ title: 'News', paragraphs: [{ title: 'HD', content: '12' }] }] },
];

describe('details of an add-on', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService()] }));

  const show = (inputs: Record<string, unknown>) => {
    const fixture = TestBed.createComponent(AddonDetailsTemplateComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    return {
      component: fixture.componentInstance,
      element,
      texts: (selector: string) =>
        [...element.querySelectorAll(selector)].map((found) => found.textContent.trim()),
    };
  };

  it.each<[AddonView, string, string]>([
    [{ label: 'buttons.continue', process: 'activation' }, 'buttons.continue', 'rk-neutral'],
    [{ process: 'activation', endDate: '21.01' }, 'activation', 'rk-accent'],
    [{ endDate: 'till 21.01' }, 'till 21.01', 'rk-positive'],
    [{ endDate: 'today', isExpiredSoon: true }, 'today', 'rk-neutral'],
  ])('%o has the badge "%s" in the look of %s', (addon, text, type) => {
    expect(show({ addon }).texts('rk-badge')).toEqual([text]);
    expect(addonBadgeType(addon)).toBe(type);
  });

  it('draws a subscription by its parts, in their order, and an add-on by its rows', () => {
    const inputs = { addonTemplate: [SERVICE, GIFTS], addonDescription: DESCRIPTION };
    const subscription = show({ ...inputs, addon: { category: { type: 'Content' } } });
    expect(subscription.texts('app-card-list .texts')).toEqual(['first', 'second']);
    expect(subscription.texts('app-description-list .line')).toEqual(['HD12']);

    const addon = show({ ...inputs, addon: { category: { type: 'ROAMING' } } });
    expect(addon.element.querySelector('app-card-list')).toBeNull();
    const opened: string[] = [];
    Element.prototype.scrollIntoView = vi.fn();
    addon.component.triggerAccordionExpanded.subscribe(({ title }) => opened.push(title));
    addon.element.querySelector<HTMLElement>('rk-accordion button')?.click();
    expect(opened).toEqual(['News']);
  });

  it('is seen to load until the template has come, also when that says nothing', () => {
    expect(show({ addon: {} }).element.querySelector('app-skeleton-template')).not.toBeNull();
    expect(show({ addon: {}, addonTemplate: [] }).element.querySelector('app-skeleton-template')).toBeNull();
  });
});
