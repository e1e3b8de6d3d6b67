import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { WordingService } from '../../core/settings/wording.service';
import { provideMemoryStorage } from '../../core/storage/testing/memory-storage';
import { StorageKey } from '../../core/tables/storage-key';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { ProjectOfContractService } from './project-of-contract.service';

const { NEW_SALE_PROJECT_OF_CONTRACT: sale, PROJECT_OF_CONTRACT: migration } = StorageKey;

it('a new number and one that moves to a contract have their own drafts', async () => {
  const shown: string[] = [];
  const init = (_: unknown, { bindings }: { bindings: { termsTemplateHtml: string } }) => {
    shown.push(bindings.termsTemplateHtml);
    return of(undefined);
  };
  TestBed.configureTestingModule({
    providers: [
      provideMemoryStorage(new Map()),
      { provide: DrawerService, useValue: { init } },
      { provide: WordingService, useValue: { getWording: () => ({ link: '{phone} {plan}' }) } },
    ],
  });
  const drafts = TestBed.inject(ProjectOfContractService);
  const show = (key?: typeof sale | typeof migration) =>
    new Promise<void>((resolve) => drafts.init(key).subscribe({ complete: resolve }));
  drafts.updateData(migration, { msisdn: '380970000001', planName: 'A' });
  drafts.updateData(sale, { msisdn: '380970000002', planName: 'B' });
  await show(migration);
  await show(sale);
  drafts.removeData(sale);
  await show(migration);
  expect(shown).toEqual(['+380970000001 A', '+380970000002 B', '+380970000001 A']);
});
