/*
 * Checks CardWidgetService together with the real script loader from card-widget. The tests play
 * the provider: they put a factory on the window and fire the script's load or error event by
 * hand. The script elements and that factory live in the shared document, so they are cleared away
 * after each test.
 */
import { DOCUMENT } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { LanguageService } from '../../device/appearance/language.service';
import { ThemeService } from '../../device/appearance/theme.service';
import { CARD_WIDGET_URL, CardTokenRecord, CardWidgetFactory } from './card-widget';
import { CardWidgetService } from './card-widget.service';

const URL = 'https://provider.example/card-widget.js';
const record: CardTokenRecord = {
  card_mask: '4149 **** **** 5512',
  token: 't1',
  expires_at: '2027-01-01T10:00:00',
};

describe('CardWidgetService', () => {
  const open = vi.fn();
  const close = vi.fn();
  const init = vi.fn<CardWidgetFactory['init']>(() => ({ open, close }));
  // Queries the document anew with each call, so its length shows both added and removed scripts.
  const scripts = () => [...document.querySelectorAll<HTMLScriptElement>(`script[src="${URL}"]`)];
  let isDark = false;

  beforeEach(() => {
    vi.clearAllMocks();
    // the provider's script is not loaded: each test decides whether that succeeds
    vi.spyOn(document.body, 'append').mockImplementation((script) => document.head.append(script));
    // CARD_WIDGET is not replaced, and a fresh injector per test gives its loader no promise from
    // an earlier one.
    TestBed.configureTestingModule({
      providers: [
        CardWidgetService,
        { provide: CARD_WIDGET_URL, useValue: URL },
        { provide: LanguageService, useValue: { getLanguage: () => 'en' } },
        {
          provide: ThemeService,
          useValue: {
            // A getter, so a test can still set isDark after the module is configured.
            get isDarkTheme() {
              return isDark;
            },
          },
        },
      ],
    });
  });
  afterEach(() => {
    vi.restoreAllMocks();
    scripts().forEach((script) => script.remove());
    // A factory left on the window would make the loader resolve at once, without adding a script.
    delete TestBed.inject(DOCUMENT).defaultView?.RPayCardWidget;
  });

  it('fetches the provider’s script once, draws the form as the app looks, and hands on the card', async () => {
    isDark = true;
    const widget = TestBed.inject(CardWidgetService);
    const opened = Promise.all([
      firstValueFrom(widget.initWidget('card')),
      firstValueFrom(widget.initWidget('card')),
    ]);
    expect(scripts()).toHaveLength(1);
    // Must be set before the load event, as the loader rejects if the factory is missing then.
    window.RPayCardWidget = { init };
    scripts()[0].dispatchEvent(new Event('load'));
    await opened;
    // Two calls of initWidget share one widget; the second merely opens it again.
    expect(init).toHaveBeenCalledOnce();
    expect(init).toHaveBeenCalledWith(
      expect.objectContaining({
        selector: 'card',
        lang: 'en',
        style: 'tarnello_dark',
        properties: { theme: 'tarnello_dark' },
      }),
    );
    // Subscribes before the token is sent, as the subject does not replay it.
    const card = firstValueFrom(widget.observeOnToken());
    init.mock.calls[0][0].onToken(record);
    expect(await card).toEqual(record);
  });

  it('asks anew for a script that did not come', async () => {
    const widget = TestBed.inject(CardWidgetService);
    const failed = firstValueFrom(widget.initWidget('card'));
    scripts()[0].dispatchEvent(new Event('error'));
    // Awaited before the second try, which would otherwise share the failed promise.
    await expect(failed).rejects.toThrow();
    const opened = firstValueFrom(widget.initWidget('card'));
    // One, not two: the failed script was removed and a new one added.
    expect(scripts()).toHaveLength(1);
    window.RPayCardWidget = { init };
    scripts()[0].dispatchEvent(new Event('load'));
    await opened;
    expect(open).toHaveBeenCalledOnce();
  });
});
