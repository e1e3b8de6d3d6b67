/** The options that the app gives the payment provider's widget. */
interface Options {
  /**
   * The id of an element, not a CSS selector: `init` hands it to getElementById, so a leading '#'
   * would find nothing.
   */
  readonly selector: string;
  readonly lang: string;
  readonly mode: string;
  readonly template: string;
  readonly style: string;
  readonly properties: { readonly theme: string };
  readonly locale: Readonly<Record<string, { readonly submit: string } | undefined>>;
  readonly onToken: (record: { card_mask: string; token: string; expires_at: string }) => void;
}

/** The payment provider's script, which the app loads: a form that exchanges a card for a token. */
export const cardWidgetScript = `(${defineWidget})();`;

/** Runs in the app's page. The data of the card are not sent anywhere. */
function defineWidget(): void {
  // The list sits inside the function because only the function's own source text goes into
  // `cardWidgetScript`; a constant of the module would not exist in the page. The card number has
  // to stay first, as the submit handler reads the first input.
  const fields = [
    ['cc-number', 'Номер картки', 'Card number', 19],
    ['cc-exp', 'ММ/РР', 'MM/YY', 5],
    ['cc-csc', 'CVV', 'CVV', 3],
  ] as const;

  function draw({ lang, style, locale, onToken }: Options): HTMLFormElement {
    const isDark = style.endsWith('_dark');
    const form = document.createElement('form');
    form.style.cssText = 'display: grid; gap: 12px; padding: 4px 0';
    for (const [autocomplete, ukrainian, english, maxLength] of fields) {
      const placeholder = lang === 'uk' ? ukrainian : english;
      const field = Object.assign(document.createElement('input'), { autocomplete, placeholder, maxLength });
      field.ariaLabel = placeholder;
      field.inputMode = 'numeric';
      field.required = true;
      field.style.cssText = `font: 16px system-ui; padding: 14px; border: 1px solid #8a8a97; border-radius: 12px;
        background: ${isDark ? '#2f2f3b' : '#fff'}; color: ${isDark ? '#fff' : '#222'}`;
      form.append(field);
    }
    const submit = document.createElement('button');
    submit.textContent = locale[lang]?.submit ?? 'OK';
    submit.style.cssText =
      'font: 700 16px system-ui; padding: 16px; border-radius: 12px; background: #1a7f4b; color: #fff';
    form.append(submit);
    form.addEventListener('submit', (event) => {
      // Without this the browser would submit the form itself and load the page anew.
      event.preventDefault();
      // With 1234 5678 9012 3456 typed in, the spaces go and the mask below becomes '1234 ****
      // **** 3456'.
      const digits = form.querySelector('input')?.value.replace(/\D/g, '') ?? '';
      // The token is random and bears no trace of the card. It expires after 600,000 ms, ten
      // minutes; the time is UTC, written without the closing Z.
      onToken({
        card_mask: `${digits.slice(0, 4)} **** **** ${digits.slice(-4)}`,
        token: crypto.randomUUID(),
        expires_at: new Date(Date.now() + 600_000).toISOString().replace('Z', ''),
      });
    });
    return form;
  }

  const RPayCardWidget = {
    init(options: Options) {
      const container = document.getElementById(options.selector);
      const isKnown =
        options.mode === 'inline' &&
        options.template === 'tarnello' &&
        options.style === options.properties.theme &&
        /^tarnello_(light|dark)$/.test(options.style) &&
        /^(uk|en)$/.test(options.lang);
      if (!container || !isKnown) throw new Error('The card widget does not know these options');
      // Shared by `open` and `close`: a second `open` puts an empty form in place of the former
      // one, and `close` before any `open` does nothing.
      let form: HTMLFormElement | undefined;
      return {
        open: () => container.replaceChildren((form = draw(options))),
        close: () => form?.remove(),
      };
    },
  };
  Object.assign(window, { RPayCardWidget });
}
