import { TestBed } from '@angular/core/testing';
import { StorageService } from '../core/storage/storage.service';
import { DrawerService } from '../kit/drawer/drawer.service';
import { KeyboardService } from './keyboard.service';
import { BRIDGE } from './plugins/bridge';
import { KEYBOARD } from './plugins/keyboard';

describe('KeyboardService', () => {
  const setKeyboardHeight = vi.fn();
  const listeners = new Map<string, (event?: { keyboardHeight: number }) => void>();

  function follow(stored: Map<string, unknown>): KeyboardService {
    const keyboard = {
      addListener: async (event: string, listener: () => void) => void listeners.set(event, listener),
    };
    const storage = {
      get: (key: string) => stored.get(key) ?? null,
      remove: (key: string) => stored.delete(key),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: BRIDGE, useValue: { isPluginAvailable: () => true } },
        { provide: KEYBOARD, useValue: keyboard },
        { provide: DrawerService, useValue: { setKeyboardHeight } },
        { provide: StorageService, useValue: storage },
      ],
    });
    const service = TestBed.inject(KeyboardService);
    service.getKeyboardHeight();
    return service;
  }

  beforeEach(() => {
    setKeyboardHeight.mockClear();
    document.documentElement.style.setProperty('--sab', '34px');
  });

  afterEach(() => {
    document.documentElement.style.removeProperty('--sab');
    vi.useRealTimers();
  });

  it('tells how much of a scaled page the keyboard covers; the drawer sinks before the page', () => {
    vi.useFakeTimers();
    const service = follow(new Map([['scaleValue', 1.25]]));
    listeners.get('keyboardWillShow')?.({ keyboardHeight: 300 });
    expect(setKeyboardHeight).toHaveBeenLastCalledWith(206);
    expect(service.keyboardHeight$.value).toBe(206);
    expect(service.top).toBe(window.innerHeight - 240);
    listeners.get('keyboardWillHide')?.();
    expect(setKeyboardHeight).toHaveBeenLastCalledWith(0);
    expect(service.keyboardHeight$.value).toBe(206);
    vi.advanceTimersByTime(100);
    expect(service.keyboardHeight$.value).toBe(0);
  });

  it('leaves drawers where they are while they ignore the keyboard, though not after a restart', () => {
    const stored = new Map([['ignoredKeyboard', true]]);
    const service = follow(stored);
    listeners.get('keyboardWillShow')?.({ keyboardHeight: 300 });
    expect(setKeyboardHeight).toHaveBeenCalledExactlyOnceWith(266);

    stored.set('ignoredKeyboard', true);
    listeners.get('keyboardWillShow')?.({ keyboardHeight: 400 });
    expect(setKeyboardHeight).toHaveBeenCalledTimes(1);
    expect(service.keyboardHeight$.value).toBe(366);
  });
});
