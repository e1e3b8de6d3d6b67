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

/** Finds the title, description and picture of the site that a link leads to. */
@Service()
export class LinkPreviewService {
  private readonly http = inject(HttpService);

  /** Reads the site's home page, not the link itself. If that fails, there is no preview. */
  getLinkPreview(link: string): Observable<LinkPreview> {
    if (!URL.canParse(link)) return EMPTY;
    const { origin } = new URL(link);
    return this.http.send({ method: HttpMethod.GET, url: origin, headers: {} }).pipe(
      map(({ data }) => readPreview(data, origin)),
      catchError(() => EMPTY),
    );
  }
}

/** Parses the page without running or loading anything in it. */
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
    // the address of the picture may be relative to the site
    image: image && URL.canParse(image, url) ? new URL(image, url).href : '',
    url,
  };
}
