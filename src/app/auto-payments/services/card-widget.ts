import { DOCUMENT, InjectionToken, inject } from '@angular/core';
import { Environment } from '../../core/common/environment';

/** A card that the provider has taken; the app never sees its number. */
export interface CardTokenRecord {
  readonly card_mask: string;
  readonly token: string;
  /** Date and time without a zone. */
  readonly expires_at: string;
}

/** As the provider's script names them. */
export interface CardWidgetOptions {
  /** Names the app to the provider. */
  readonly key: string;
  /** Id of the element that holds the form. */
  readonly selector: string;
  readonly lang: 'uk' | 'en';
  readonly mode: 'inline';
  readonly template: 'tarnello';
  readonly style: string;
  readonly properties: { readonly theme: string };
  readonly locale: Readonly<Record<'uk' | 'en', { readonly submit: string }>>;
  readonly onToken: (record: CardTokenRecord) => void;
}

export interface CardWidget {
  open(): void;
  close(): void;
}

/** What the provider's script defines on the window. */
export interface CardWidgetFactory {
  init(options: CardWidgetOptions): CardWidget;
}

declare global {
  interface Window {
    RPayCardWidget?: CardWidgetFactory;
  }
}

export const CARD_WIDGET_URL = new InjectionToken<string>('CARD_WIDGET_URL', {
  factory: () => Environment.cardWidgetUrl,
});

/** Fetches the provider's script with the first call. All later calls share it, unless it did not come. */
export const CARD_WIDGET = new InjectionToken<() => Promise<CardWidgetFactory>>('CARD_WIDGET', {
  factory: () => {
    const document = inject(DOCUMENT);
    const url = inject(CARD_WIDGET_URL);
    let loading: Promise<CardWidgetFactory> | undefined;
    return () =>
      (loading ??= load(document, url).catch((failure: unknown) => {
        loading = undefined;
        throw failure;
      }));
  },
});

/** Milliseconds to wait for the script. Without a limit, a bad network would take minutes to fail. */
const PATIENCE = 20_000;

function load(document: Document, url: string): Promise<CardWidgetFactory> {
  const window = document.defaultView;
  if (window?.RPayCardWidget) return Promise.resolve(window.RPayCardWidget);
  return new Promise((resolve, reject) => {
    const script = Object.assign(document.createElement('script'), { src: url, async: true });
    const fail = () => {
      script.remove();
      reject(new Error('The card form did not come'));
    };
    const patience = setTimeout(fail, PATIENCE);
    script.onerror = fail;
    script.onload = () => {
      clearTimeout(patience);
      if (window?.RPayCardWidget) resolve(window.RPayCardWidget);
      else fail();
    };
    document.body.append(script);
  });
}
