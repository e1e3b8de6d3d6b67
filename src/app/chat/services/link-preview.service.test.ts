/*
 * Checks the link preview against a fake HTTP service: first what is read from a page, then that
 * failures stay silent. Each test builds its own fake, so the calls it counts are its own.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { HttpService } from '../../core/middleware/http.service';
import { LinkPreview } from '../tables/chat-message';
import { LinkPreviewService } from './link-preview.service';

const url = 'https://a.com:8443';

describe('LinkPreviewService', () => {
  // The cases show that a title tag in the head yields to a meta title, that an empty meta title
  // falls back to it, that a relative picture address is completed, and that only the listed
  // spellings of a name match.
  it.each<[string, Partial<LinkPreview>]>([
    ['<title>Page</title><meta name="og:title" content="Site">', { title: 'Site' }],
    ['<title>Page</title><meta property="og:title" content="">', { title: 'Page' }],
    [
      '<meta name="Description" content="About"><meta property="og:image" content="/a.png">',
      { description: 'About', image: `${url}/a.png` },
    ],
    ['<meta name="DESCRIPTION" content="About">', {}],
  ])('reads of a site that has %s what it says of itself', (data, found) => {
    const send = vi.fn(() => of({ data }));
    TestBed.configureTestingModule({ providers: [{ provide: HttpService, useValue: { send } }] });
    const previews: LinkPreview[] = [];
    TestBed.inject(LinkPreviewService)
      .getLinkPreview(`${url}/deep/page?id=1`)
      .subscribe((preview) => previews.push(preview));
    // The link has a path and a query, but only the origin with its port may be requested.
    expect(send).toHaveBeenCalledWith(expect.objectContaining({ url }));
    expect(previews).toEqual([{ title: '', description: '', image: '', url, ...found }]);
  });

  it('has nothing for a site that does not answer, and for what is no address', () => {
    const send = vi.fn(() => throwError(() => new Error('no connection')));
    TestBed.configureTestingModule({ providers: [{ provide: HttpService, useValue: { send } }] });
    const heard = vi.fn();
    for (const link of [url, 'https://a b']) {
      TestBed.inject(LinkPreviewService).getLinkPreview(link).subscribe({ next: heard, error: heard });
    }
    // Neither a value nor an error is heard. The single request belongs to the first link, as the
    // second cannot be parsed and ends before any request.
    expect([heard.mock.calls.length, send.mock.calls.length]).toEqual([0, 1]);
  });
});
