import { Service, inject } from '@angular/core';
import { EMPTY, Observable, catchError, map } from 'rxjs';
import { HttpService } from '../../core/middleware/http.service';
import { HttpMethod } from '../../core/tables/http';
import { LinkPreview } from '../tables/chat-message';

type Place = readonly [attribute: 'property' | 'name' | 'itemprop', name: string];

const TITLE: readonly Place[] = [
  ['property', 'og:title'],
  ['name', 'og:title'],
  ['property', 'og:site_name'],
  ['name', 'og:site_name'],
];
const DESCRIPTION: readonly Place[] = [
  ['property', 'og:description'],
  ['name', 'description'],
  ['name', 'Description'],
  ['itemprop', 'description'],
  ['itemprop', 'twitter:description'],
];
const IMAGE: readonly Place[] = [
  ['property', 'og:image'],
  ['name', 'og:image'],
  ['itemprop', 'image'],
];

/** Finds out what the site of a link says of itself. */
@Service()
export class LinkPreviewService {
  private readonly http = inject(HttpService);

  /** Reads the site's first page, not the link itself. Without an answer there is no preview. */
  getLinkPreview(link: string): Observable<LinkPreview> {
    if (!URL.canParse(link)) return EMPTY;
    const { origin } = new URL(link);
    return this.http.send({ method: HttpMethod.GET, url: origin, headers: {} }).pipe(
      map(({ data }) => readPreview(data, origin)),
      catchError(() => EMPTY),
    );
  }
}

/** The page is only read: nothing of it runs or loads. */
function readPreview(html: string, url: string): LinkPreview {
  const page = new DOMParser().parseFromString(html, 'text/html');
  const tags = [...page.querySelectorAll('meta')];
  const find = (places: readonly Place[]) =>
    places
      .map(([attribute, name]) => tags.find((tag) => tag.getAttribute(attribute) === name)?.content)
      .find(Boolean) ?? '';
  const image = find(IMAGE);
  return {
    title: find(TITLE) || (page.querySelector('title')?.textContent ?? ''),
    description: find(DESCRIPTION),
    // a site may name its picture from its own point of view
    image: image && URL.canParse(image, url) ? new URL(image, url).href : '',
    url,
  };
}
