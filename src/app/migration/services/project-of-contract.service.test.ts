/*
 * Tests the contract drafts against memory storage, with a fake catalog, drawer and error toaster.
 * Each test sets the links first, then creates the service, and compares the texts that reached
 * the drawer.
 */
import { SecurityContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DomSanitizer, SafeHtml } from '@angular/platform-browser';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { StorageKey } from '../../core/tables/storage-key';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { ProjectOfContractService } from './project-of-contract.service';

const { NEW_SALE_PROJECT_OF_CONTRACT: sale, PROJECT_OF_CONTRACT: migration } = StorageKey;

describe('ProjectOfContractService', () => {
  const wordings = { migrationPrpToPopContractDraft: { name: '', link: '{phone} {plan}' } };
  let links: Partial<typeof wordings>;
  const show = vi.fn();
  // Reads the links when called, so a test can change them between two requests.
  const ask = vi.fn(() => of(links));

  function create() {
    const shown: string[] = [];
    // Takes the drawer's place: it records the contract's HTML as a string and emits at once, as
    // if the drawer had been closed.
    const init = (_: unknown, { bindings }: { bindings: { termsTemplateHtml: SafeHtml } }) => {
      const sanitizer = TestBed.inject(DomSanitizer);
      shown.push(sanitizer.sanitize(SecurityContext.HTML, bindings.termsTemplateHtml) ?? '');
      return of(undefined);
    };
    // The storage map is new on each call, so no draft passes from one test to the next.
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStorage(new Map()),
        provideTranslateService(),
        { provide: CatalogService, useValue: { links: () => links, get: ask } },
        { provide: DrawerService, useValue: { init } },
        { provide: ErrorToasterService, useValue: { show } },
      ],
    });
    const drafts = TestBed.inject(ProjectOfContractService);
    // Waits for completion, not for a value, as a contract without text completes without
    // emitting.
    const open = (key?: typeof sale | typeof migration) =>
      new Promise<void>((resolve) => drafts.init(key).subscribe({ complete: resolve }));
    return { drafts, open, shown };
  }

  it('keeps the drafts of a new number and of one that moves to a contract apart', async () => {
    links = wordings;
    const { drafts, open, shown } = create();
    drafts.updateData(migration, { msisdn: '380970000001', planName: 'A' });
    drafts.updateData(sale, { msisdn: '380970000002', planName: 'B' });
    await open(migration);
    await open(sale);
    // The third opening shows that deleting one draft leaves the other as it was.
    drafts.removeData(sale);
    await open(migration);
    expect(shown).toEqual(['+380970000001 A', '+380970000002 B', '+380970000001 A']);
  });

  it('asks again for a contract whose text has not come, and shows none without it', async () => {
    links = {};
    const { drafts, open, shown } = create();
    const answers: boolean[] = [];
    await open(migration);
    drafts.whenReadable().subscribe((isReadable) => answers.push(isReadable));
    // The text arrives during this one request, so the third check finds it. The first two, from
    // open and whenReadable, each showed an error, hence 2.
    ask.mockImplementationOnce(() => of((links = wordings)));
    drafts.whenReadable().subscribe((isReadable) => answers.push(isReadable));
    expect([answers, shown, show.mock.calls.length]).toEqual([[false, true], [], 2]);
  });
});
