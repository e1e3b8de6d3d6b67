/*
 * Checks the sum behind the splash timing with the clock held at 0. The flight then takes 1000,
 * and a start-up adds 1000 on iOS but 500 on Android: -200 + 500 + 1000 = 1300.
 */
import { TestBed } from '@angular/core/testing';
import { BRIDGE } from '../../device/plugins/bridge';
import { SplashService } from './splash.service';

it.each([
  ['ios', 0, false, 1000],
  ['ios', -200, true, 1800],
  ['android', -200, true, 1300],
  ['android', -500, false, 500],
])('on %s the clock shifted by %i (start-up: %s) says %i', (platform, base, isStartUp, milliseconds) => {
  vi.spyOn(performance, 'now').mockReturnValue(0);
  TestBed.configureTestingModule({ providers: [{ provide: BRIDGE, useValue: { platform } }] });
  expect(TestBed.inject(SplashService).getAnimationTiming(base, isStartUp)).toBe(milliseconds);
});
