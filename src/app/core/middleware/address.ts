type Values = Readonly<Record<string, unknown>>;

export function toQuery(values: Values): string {
  return Object.entries(values)
    .filter(([, value]) => value != null)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
    .join('&');
}

/** The address with the values added to whatever query it has. */
export function toAddress(url: string, values: Values = {}): string {
  const query = toQuery(values);
  return query ? url + (url.includes('?') ? '&' : '?') + query : url;
}
