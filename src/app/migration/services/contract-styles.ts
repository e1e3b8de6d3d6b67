import { SecurityContext } from '@angular/core';
import { DomSanitizer, SafeHtml } from '@angular/platform-browser';

/**
 * Styles that only change the layout. Colours are not among them: black text could not be read in the dark
 * theme.
 */
const HARMLESS =
  /^(text-(align|decoration|indent|transform)|font-(size|style|weight)|line-height|vertical-align|white-space|display|list-style-type|((max|min)-)?(width|height)|(border|margin|padding)(-(top|right|bottom|left))?|border-(collapse|spacing|style|width))$/;

/** The contract as safe markup, with the operator's layout. The sanitiser alone would remove all styles. */
export function keepHarmlessStyles(markup: string, sanitizer: DomSanitizer): SafeHtml {
  const contract = parse(markup);
  const styled = [...contract.querySelectorAll<HTMLElement>('[style]')];
  // the sanitiser removes styles but keeps classes, by which the styles find their elements again
  styled.forEach(({ classList }, index) => classList.add(`styled-${index}`));
  const clean = parse(sanitizer.sanitize(SecurityContext.HTML, contract.innerHTML) ?? '');
  styled.forEach((original, index) => {
    const element = clean.querySelector<HTMLElement>(`.styled-${index}`);
    if (!element) return;
    element.classList.remove(`styled-${index}`);
    copyStyles(original, element);
  });
  return sanitizer.bypassSecurityTrustHtml(clean.innerHTML);
}

function copyStyles(from: HTMLElement, { style }: HTMLElement): void {
  const names = (from.getAttribute('style') ?? '').split(';').map((rule) => rule.split(':')[0].trim());
  for (const name of names.filter((name) => HARMLESS.test(name))) {
    style.setProperty(name, from.style.getPropertyValue(name));
    if (name.startsWith('border')) style.setProperty('border-color', 'currentcolor');
  }
}

function parse(markup: string): HTMLElement {
  return new DOMParser().parseFromString(markup, 'text/html').body;
}
