/*
 * Follows a drawing from the registry to the page: first the registry alone, then the icon
 * component that reads from it. The component tests drive the inputs through two signals that the
 * suite shares and sets back before each test. Registry and theme service come from the injector
 * that the component uses too, so what a test registers or switches there reaches the icon.
 */
import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { RkThemeService } from '../theme/rk-theme.service';
import { IconRegistry } from './icon-registry';
import { RkIconComponent } from './rk-icon.component';

/**
 * The mark tells two drawings of one name apart; left out, it is the name itself.
 */
const icon = (name: string, mark = name) => ({ name, data: `<svg data-mark="${mark}"><path /></svg>` });

describe('IconRegistry', () => {
  it('keeps the first drawing of a name and announces only what is new', () => {
    const registry = TestBed.inject(IconRegistry);
    const announced: string[][] = [];
    registry.registeredIconNames$.subscribe((names) => announced.push(names));

    registry.registerIcon([icon('a'), icon('b'), null]);
    // The second "b" has another mark, so the check below can tell which drawing was kept.
    registry.registerIcon([icon('b', 'other'), icon('c')]);
    // Nothing is new here, and no empty list may be announced either.
    registry.registerIcon([icon('a'), icon('c')]);

    expect(announced).toEqual([['a', 'b'], ['c']]);
    expect(registry.getIcon('b')).toContain('data-mark="b"');
  });
});

describe('RkIconComponent', () => {
  const name = signal('close');
  const fill = signal<string | undefined>(undefined);
  let registry: IconRegistry;
  let theme: RkThemeService;

  function create() {
    const fixture = TestBed.createComponent(RkIconComponent, {
      bindings: [inputBinding('name', name), inputBinding('fill', fill)],
    });
    const host: HTMLElement = fixture.nativeElement;
    return { fixture, host, drawing: () => host.querySelector('svg') };
  }

  beforeEach(() => {
    name.set('close');
    fill.set(undefined);
    registry = TestBed.inject(IconRegistry);
    theme = TestBed.inject(RkThemeService);
  });
  afterEach(() => theme.setLight());

  it('appears as soon as its name is registered', async () => {
    const { fixture, drawing } = create();
    await fixture.whenStable();
    expect(drawing()).toBeNull();

    registry.registerIcon([icon('close')]);

    // Nothing is awaited after the registration: the announcement itself has to draw, not a later
    // effect.
    expect(drawing()?.dataset['mark']).toBe('close');
    expect(drawing()?.getAttribute('stroke')).toBe('currentColor');
  });

  it('shows the half of a pair that fits the theme, in its own colours', async () => {
    registry.registerIcon([icon('check_hi_light'), icon('check_hi_dark')]);
    name.set('check_hi_light');
    const { fixture, host, drawing } = create();
    await fixture.whenStable();
    expect(drawing()?.dataset['mark']).toBe('check_hi_light');

    theme.setDark();
    await fixture.whenStable();

    expect(drawing()?.dataset['mark']).toBe('check_hi_dark');
    expect(drawing()?.hasAttribute('stroke')).toBe(false);
    // The light drawing must be gone, not just covered by the dark one.
    expect(host.querySelectorAll('svg')).toHaveLength(1);
  });

  it('keeps its drawing while a new name is unknown, and takes a fill at any time', async () => {
    registry.registerIcon([icon('close')]);
    const { fixture, drawing } = create();
    fill.set('red');
    await fixture.whenStable();
    expect(drawing()?.style.fill).toBe('red');

    name.set('unknown');
    // An empty fill differs from an undefined one: it is written as `none`.
    fill.set('');
    await fixture.whenStable();

    expect(drawing()?.dataset['mark']).toBe('close');
    expect(drawing()?.style.fill).toBe('none');
  });
});
