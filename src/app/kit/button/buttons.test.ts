import { Component, createComponent, EnvironmentInjector, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { RkBadgeType } from './rk-badge-type';
import { RkBadgeComponent } from './rk-badge.component';
import { RkButtonComponent } from './rk-button.component';
import { RkIconButtonComponent } from './rk-icon-button.component';
import { RkRippleDirective } from './rk-ripple.directive';

@Component({
  selector: 'app-host',
  imports: [RkBadgeComponent, RkButtonComponent, RkIconButtonComponent, RkRippleDirective],
  template: `
    <rk-button
      rk-primary
      rk-basic
      rk-positive
      class="own"
      [disabled]="isDisabled()"
      size="small"
      (triggerClick)="tap()"
    >
      Далі
    </rk-button>
    <rk-icon-button
      rk-fab
      iconName="close"
      aria-label="Закрити"
      [disabled]="isDisabled()"
      (triggerClick)="tap()"
    />
    <rk-badge rk-circle class="own" [type]="type()">3</rk-badge>
    <div rkRipple style="color: rgb(51, 51, 51)" [disableRipple]="isDisabled()"></div>
  `,
})
class HostComponent {
  readonly isDisabled = signal(false);
  readonly type = signal<RkBadgeType | '' | undefined>(undefined);
  readonly tap = vi.fn();
}

describe('buttons', () => {
  async function create() {
    const fixture = TestBed.createComponent(HostComponent);
    await fixture.whenStable();
    const find = (selector: string): HTMLElement => fixture.nativeElement.querySelector(selector);
    return { fixture, host: fixture.componentInstance, find };
  }

  it('take their variants from the bare attributes of the kit, and keep classes of the page', async () => {
    const { find } = await create();
    expect([...find('rk-button').classList].sort()).toEqual(['own', 'rk-basic', 'rk-primary']);
    expect(find('rk-button button').className).toBe('small');
  });

  it('created without a template have their first variant', () => {
    const button = createComponent(RkButtonComponent, {
      environmentInjector: TestBed.inject(EnvironmentInjector),
    });
    expect(button.location.nativeElement.className).toBe('rk-primary');
  });

  it.each(['rk-button', 'rk-icon-button'])(
    '%s reports each tap once, and none while disabled',
    async (tag) => {
      const { fixture, host, find } = await create();
      find(`${tag} button`).click();
      expect(host.tap).toHaveBeenCalledOnce();

      host.isDisabled.set(true);
      await fixture.whenStable();
      find(`${tag} button`).click();
      find(tag).click();
      expect(host.tap).toHaveBeenCalledOnce();
    },
  );

  it('a button that is switched off under the focus keeps it, and is deaf all the same', async () => {
    const { fixture, host, find } = await create();
    const around = vi.fn();
    fixture.nativeElement.addEventListener('click', around);
    document.body.append(fixture.nativeElement);
    const button = find('rk-button button') as HTMLButtonElement;
    button.focus();
    host.isDisabled.set(true);
    await fixture.whenStable();
    // the `disabled` attribute would take the focus away
    expect([button.disabled, button.ariaDisabled]).toEqual([false, 'true']);
    button.click();
    expect(host.tap).not.toHaveBeenCalled();
    expect(around).not.toHaveBeenCalled();

    button.blur();
    await fixture.whenStable();
    expect(button.disabled).toBe(true);
  });

  it('icon buttons have a name, and catch a tap that has just missed them', async () => {
    const { host, find } = await create();
    expect(find('rk-icon-button button').getAttribute('aria-label')).toBe('Закрити');
    expect(find('rk-icon-button').hasAttribute('aria-label')).toBe(false);

    find('rk-icon-button').click();
    expect(host.tap).toHaveBeenCalledOnce();
  });

  it('a badge changes its look and stays a circle', async () => {
    const { fixture, host, find } = await create();
    const classes = async (type: RkBadgeType | '') => {
      host.type.set(type);
      await fixture.whenStable();
      return [...find('rk-badge').classList].sort();
    };
    expect([...find('rk-badge').classList].sort()).toEqual(['own', 'rk-circle']);
    expect(await classes(RkBadgeType.PRIMARY)).toEqual(['own', 'rk-circle', 'rk-primary']);
    expect(await classes(RkBadgeType.NEW)).toEqual(['own', 'rk-circle', 'rk-new']);
    expect(await classes('')).toEqual(['own', 'rk-accent', 'rk-circle']);
  });

  it('ink spreads from the tapped point, always the same drop', async () => {
    const { fixture, host, find } = await create();
    const area = find('div[rkRipple]');
    area.getBoundingClientRect = () => new DOMRect(10, 20, 200, 48);
    const tap = (clientX: number, clientY: number) =>
      area.dispatchEvent(new MouseEvent('click', { clientX, clientY }));

    tap(110, 44);
    const ink = find('.ink');
    expect(ink.style).toMatchObject({ width: '200px', height: '200px', left: '0px', top: '-76px' });
    expect(ink.style.background).toBe('rgba(51, 51, 51, 0.2)');

    tap(10, 20);
    expect(area.querySelectorAll('.ink')).toHaveLength(1);
    expect(ink.style).toMatchObject({ width: '200px', left: '-100px', top: '-100px' });

    host.isDisabled.set(true);
    await fixture.whenStable();
    tap(110, 44);
    expect(ink.style.left).toBe('-100px');
  });
});
