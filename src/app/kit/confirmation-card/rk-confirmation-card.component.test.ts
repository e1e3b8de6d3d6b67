import { TestBed } from '@angular/core/testing';
import { RkConfirmationCardComponent } from './rk-confirmation-card.component';

describe('RkConfirmationCardComponent', () => {
  const open = (inputs: Record<string, unknown>) => {
    const fixture = TestBed.createComponent(RkConfirmationCardComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    return fixture;
  };

  it('has a button for each text, and each reports only itself', () => {
    const texts = { submitBtnText: 'Yes', cancelBtnText: 'No', linkButton: 'Terms' };
    const { componentInstance: card, nativeElement } = open(texts);
    const taps: string[] = [];
    card.triggerSubmit.subscribe(() => taps.push('Yes'));
    card.triggerCancel.subscribe(() => taps.push('No'));
    card.triggerLink.subscribe(() => taps.push('Terms'));
    nativeElement.querySelectorAll('button').forEach((button: HTMLElement) => button.click());
    expect(taps).toEqual(['Yes', 'No', 'Terms']);
  });

  it.each([
    [false, ['Yes']],
    [true, ['No']],
  ])('gives the colour to the advised button alone (the second one: %s)', (isCancelAdvised, coloured) => {
    const { nativeElement } = open({ submitBtnText: 'Yes', cancelBtnText: 'No', isCancelAdvised });
    const buttons = Array.from<HTMLElement>(nativeElement.querySelectorAll('rk-button.rk-primary'));
    expect(buttons.map(({ textContent }) => textContent.trim())).toEqual(coloured);
    expect(nativeElement.querySelectorAll('rk-button.rk-tertiary')).toHaveLength(1);
  });

  it('draws no picture for an animation without a file', () => {
    const { nativeElement } = open({ isJson: true, title: 'Done' });
    expect(nativeElement.querySelector('.images')).toBeNull();
    expect(nativeElement.textContent.trim()).toBe('Done');
  });
});
