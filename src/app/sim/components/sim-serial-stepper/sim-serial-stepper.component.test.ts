import { CUSTOM_ELEMENTS_SCHEMA } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { Observable, Subject, of } from 'rxjs';
import { QuestionDrawerService } from '../../../core/common/question-drawer.service';
import { CallNumberService } from '../../../core/middleware/call-number.service';
import { WordingService } from '../../../core/settings/wording.service';
import { OperationServiceGroup } from '../../../core/tables/addon';
import { AnalyticsService } from '../../../device/analytics/analytics.service';
import { BarcodeScannerService } from '../../../device/camera/barcode-scanner.service';
import { DrawerRef } from '../../../kit/drawer/drawer-ref';
import { ToolbarComponent } from '../../../shell/toolbar/toolbar.component';
import { DoubleDataSimService } from '../../services/double-data-sim.service';
import { SimChangeService } from '../../services/sim-change.service';
import { SimChangeErrorView, SimSerialStep } from '../../tables/sim-change';
import { SimSerialStepperComponent } from './sim-serial-stepper.component';

const { SIM_CHANGE, DOUBLE_DATA_SIM } = OperationServiceGroup;
const serial = '123456789012';
const code = '87654321';

describe('SimSerialStepperComponent', () => {
  const ask = vi.fn((_question: unknown) => of(undefined));
  const logEvent = vi.fn();
  const scan = vi.fn();
  const getOtp = vi.fn(() => of({ id: 5 }));
  const getChangeSimType = vi.fn((_request: unknown): Observable<unknown> => order$);
  let order$: Subject<unknown>;
  let number: string;

  const open = async (specificService = SIM_CHANGE) => {
    const fixture = TestBed.createComponent(SimSerialStepperComponent);
    const first = { product: { id: 'PRPDDSSERV' }, serviceAdditions: { specificService } };
    fixture.componentRef.setInput('confirmationProperties', [first]);
    await fixture.whenStable();
    const element: HTMLElement = fixture.nativeElement;
    const type = async (text: string) => {
      const field = element.querySelector('input')!;
      field.value = text;
      field.dispatchEvent(new InputEvent('input', { bubbles: true }));
      await fixture.whenStable();
    };
    const next = () => element.querySelector<HTMLButtonElement>('rk-button[rk-primary] button')!;
    const submit = async () => {
      next().click();
      await fixture.whenStable();
    };
    return { fixture, element, type, next, submit };
  };

  beforeEach(() => {
    vi.clearAllMocks();
    order$ = new Subject();
    number = '671111111';
    const getModalParams = (step: SimSerialStep) => ({ icon: 'check', title: '', description: `at ${step}` });
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        provideTranslateService(),
        { provide: AnalyticsService, useValue: { logEvent } },
        { provide: BarcodeScannerService, useValue: { scan, stopScanBarcode: vi.fn() } },
        { provide: CallNumberService, useValue: { of: () => number } },
        { provide: DrawerRef, useValue: { dismiss: vi.fn() } },
        {
          provide: DoubleDataSimService,
          useValue: {
            getModalParams: () => ({ icon: 'warning', title: '', description: 'went wrong' }),
            isDoubleDataSim: (service: unknown) => service === DOUBLE_DATA_SIM,
            get: () => order$,
          },
        },
        { provide: QuestionDrawerService, useValue: { ask } },
        { provide: SimChangeService, useValue: { getModalParams, getOtp, getChangeSimType } },
        { provide: WordingService, useValue: { getWording: () => ({ name: '', link: 'scan again' }) } },
      ],
    });
    TestBed.overrideComponent(SimSerialStepperComponent, { remove: { imports: [ToolbarComponent] } });
    TestBed.overrideComponent(SimSerialStepperComponent, { set: { schemas: [CUSTOM_ELEMENTS_SCHEMA] } });
  });

  it.each([
    { content: '12345678901234567890', value: '1234 5678 9012', error: '' },
    { content: '12345', value: '', error: 'scan again' },
    { content: '/../x?y=1234', value: '', error: 'scan again' },
  ])('takes only digits out of the barcode $content', async ({ content, value, error }) => {
    const { element, next, fixture } = await open();
    scan.mockReturnValue(of({ hasContent: true, content }));
    element.querySelector<HTMLElement>('rk-outlined-input rk-icon-button button')!.click();
    await fixture.whenStable();
    expect(element.querySelector('input')!.value).toBe(value);
    expect(element.querySelector('rk-field-message')!.textContent.trim()).toBe(error);
    expect(next().disabled).toBe(!value);
  });

  it('orders nothing when another number came into use after the code was sent', async () => {
    const { element, type, submit } = await open();
    await type(serial);
    await submit();
    number = '672222222';
    await type(code);
    expect(getChangeSimType).not.toHaveBeenCalled();
    expect(element.textContent).toContain('went wrong');
  });

  it('orders once, and tells of the result also when the drawer was closed meanwhile', async () => {
    const { fixture, type, submit } = await open();
    await type(serial);
    await submit();
    await type(code);
    expect(getChangeSimType).toHaveBeenCalledExactlyOnceWith({
      serialNumber: `893800${serial}`,
      otpID: 5,
      otpValue: code,
    });
    fixture.destroy();
    order$.next({});
    expect(ask.mock.lastCall![0]).toMatchObject({ confirmationProperties: [{ description: 'at result' }] });
  });

  it('leaves it to others to tell of a second card once the drawer is closed', async () => {
    const { fixture, type, submit } = await open(DOUBLE_DATA_SIM);
    await type(serial);
    await submit();
    fixture.destroy();
    expect(order$.observed).toBe(false);
    expect(ask).not.toHaveBeenCalled();
  });

  it('takes an order back as if it had not been made: no wrong code is counted, and "Next" can be tapped', async () => {
    const { element, fixture, type, submit, next } = await open(DOUBLE_DATA_SIM);
    await type(serial);
    await submit();
    order$.error({ type: SimChangeErrorView.WITHDRAWN });
    await fixture.whenStable();
    expect(element.querySelector('input')!.value).toBe('1234 5678 9012');
    expect(next().disabled).toBe(false);
    expect(logEvent).not.toHaveBeenCalled();
  });

  it('ends on a warning when a failure has no words', async () => {
    const { element, fixture, type, submit } = await open(DOUBLE_DATA_SIM);
    await type(serial);
    await submit();
    order$.error(new Error('broken'));
    await fixture.whenStable();
    expect(element.textContent).toContain('went wrong');
  });
});
