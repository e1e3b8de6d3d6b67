/*
 * Checks that get shows no picture in four situations, and in which of them it stores that for a
 * linked number. Each case runs against a memory database and looks for the row afterwards.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { FakeTransporter, refuse } from '../middleware/testing/fake-transporter';
import { OPEN_DATABASE } from '../storage/database';
import { DbService } from '../storage/db.service';
import { memoryDatabase } from '../storage/testing/memory-database';
import { PictureService } from './picture.service';

const MUM = '380672222222';

describe('PictureService', () => {
  // The flag says whether a row is expected. An empty object and a 404 both mean that there is no
  // picture, so an empty text is stored; status -1 and null leave that open, so nothing is.
  it.each([
    ['there is none', true, () => ({})],
    ['the operator refuses it', true, () => refuse(404)],
    ['nobody answers, as in a tunnel', false, () => refuse(-1)],
    ['nothing was asked', false, () => null],
  ])('shows none when %s, and knows that for a while: %s', async (_, isKept, answer) => {
    localStorage.clear();
    const transporter = new FakeTransporter();
    transporter.answer = answer;
    TestBed.configureTestingModule({
      providers: [
        transporter.provider,
        provideTranslateService(),
        { provide: OPEN_DATABASE, useValue: async () => memoryDatabase() },
      ],
    });
    const db = TestBed.inject(DbService);
    await firstValueFrom(db.createDb());
    expect(await firstValueFrom(TestBed.inject(PictureService).get(MUM, true))).toBe('');
    const row = await firstValueFrom(db.find(`null.${MUM}.AVATAR`));
    expect(row?.data).toBe(isKept ? '' : undefined);
  });
});
