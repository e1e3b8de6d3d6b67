import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Observable, Subject, of } from 'rxjs';
import { PictureService } from '../../core/account/picture.service';
import { QuestionDrawerService } from '../../core/common/question-drawer.service';
import { SessionService } from '../../core/session/session.service';
import { WordingService } from '../../core/settings/wording.service';
import { ModalRole } from '../../core/tables/modal-role';
import { DrawerService } from '../../kit/drawer/drawer.service';
import { AnalyticsService } from '../analytics/analytics.service';
import { PermissionService } from '../permissions/permission.service';
import { BRIDGE } from '../plugins/bridge';
import { CAMERA } from '../plugins/camera';
import { CameraService } from './camera.service';

interface Sheet {
  title: string;
  bindings: { buttons: { name: string }[] };
}

describe('CameraService', () => {
  const pictures = {
    post: vi.fn((_content: string, _number?: string): Observable<string> => of('new picture')),
    delete: vi.fn((_number: string) => of('')),
    base64: (content: string) => `data:image/jpeg;base64,${content}`,
  };
  const init = vi.fn((_component: unknown, _sheet: Sheet) => of({ event: choice }));
  const getPhoto = vi.fn(async () => 'data:image/png;base64,UEhPVE8=');
  const logEvent = vi.fn((_name: string) => {});
  let choice: string | number;
  let permission: string;
  let question: string;

  function create(shownNumber = '671234567'): CameraService {
    const status = () => of(permission);
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: AnalyticsService, useValue: { logEvent } },
        { provide: BRIDGE, useValue: { platform: 'android' } },
        { provide: CAMERA, useValue: { getPhoto } },
        { provide: DrawerService, useValue: { init } },
        { provide: PermissionService, useValue: { getCameraAuthorizationStatus: status } },
        { provide: PictureService, useValue: pictures },
        { provide: QuestionDrawerService, useValue: { ask: () => of({ event: question }) } },
        {
          provide: SessionService,
          useValue: {
            getHandPickedAccount: () => null,
            getSession: () => shownNumber,
            getParentSession: () => '671234567',
          },
        },
        { provide: WordingService, useValue: { getWording: () => ({ name: '', link: '' }) } },
      ],
    });
    return TestBed.inject(CameraService);
  }

  async function answerOf(answer: Observable<unknown>): Promise<unknown> {
    return new Promise((next, error) => answer.subscribe({ next, error }));
  }

  beforeEach(() => {
    choice = ModalRole.CAMERA;
    permission = 'GRANTED';
    question = 'submit';
    for (const spy of [pictures.post, pictures.delete, init, logEvent, getPhoto]) spy.mockClear();
  });

  it.each([
    { kind: ModalRole.DELETE, title: 'profile.change-avatar', last: 'buttons.delete' },
    { kind: ModalRole.CLOSE, title: 'profile.add-avatar', last: 'buttons.cancel' },
    { kind: ModalRole.SKIP, title: 'profile.add-avatar', last: 'buttons.skip' },
  ])('offers $last below the camera and the gallery', async ({ kind, title, last }) => {
    await answerOf(create().handleActionSheet(kind));
    const sheet = init.mock.lastCall?.[1];
    expect([sheet?.title, sheet?.bindings.buttons.at(-1)?.name]).toEqual([title, last]);
  });

  it.each([
    { owner: true, number: '671234567', stored: undefined },
    { owner: false, number: '672222222', stored: '672222222' },
  ])('stores a photo of the owner ($owner) under $stored', async ({ number, stored }) => {
    expect(await answerOf(create(number).handleActionSheet(ModalRole.CLOSE))).toBe('new picture');
    expect(pictures.post).toHaveBeenCalledExactlyOnceWith('UEhPVE8=', stored);
    expect(logEvent.mock.calls.flat()).toEqual(['R_camera_add_photo', 'R_camera_make_a_photo']);
  });

  it('hands a photo to the chat and stores nothing', async () => {
    choice = ModalRole.PHOTOS;
    const photo = await answerOf(create().handleActionSheet(ModalRole.CLOSE, true));
    expect(photo).toBe('data:image/jpeg;base64,UEhPVE8=');
    expect(pictures.post).not.toHaveBeenCalled();
    expect(logEvent.mock.calls.flat()).toEqual(['R_support_choose_photo']);
  });

  it.each([
    { answer: 'submit', deleted: 1 },
    { answer: 'cancel', deleted: 0 },
  ])('deletes after a question: $answer', async ({ answer, deleted }) => {
    choice = ModalRole.DELETE;
    question = answer;
    await answerOf(create().handleActionSheet(ModalRole.DELETE));
    expect(pictures.delete).toHaveBeenCalledTimes(deleted);
  });

  it('takes no photo without the permission, and none when the sheet was closed', async () => {
    permission = 'cancel';
    expect(await answerOf(create().handleCamera('CAMERA', '671234567'))).toBe('');
    choice = 0;
    expect(await answerOf(TestBed.inject(CameraService).handleActionSheet(ModalRole.DELETE))).toBeNull();
    expect(getPhoto).not.toHaveBeenCalled();
  });

  it('has nothing to complain of when somebody leaves the camera without a picture', async () => {
    const camera = create();
    getPhoto.mockRejectedValueOnce(new Error('User cancelled photos app'));
    expect(await answerOf(camera.handleActionSheet(ModalRole.CLOSE, true))).toBeNull();
    getPhoto.mockRejectedValueOnce(new Error('Unable to process image'));
    await expect(answerOf(camera.handleActionSheet(ModalRole.CLOSE, true))).rejects.toThrow('process');
  });

  it('tells that a picture is under way until it has arrived, failed or been given up', async () => {
    const isLoading: boolean[] = [];
    const camera = create();
    camera.loadingPictureProcess().subscribe((isOn) => isLoading.push(isOn));
    for (const end of ['complete', 'error', 'unsubscribe'] as const) {
      const upload = new Subject<string>();
      pictures.post.mockReturnValueOnce(upload);
      const running = camera.handleCamera('CAMERA', '671234567').subscribe({ error: () => undefined });
      await vi.waitFor(() => expect(isLoading.at(-1)).toBe(true));
      if (end === 'unsubscribe') running.unsubscribe();
      else if (end === 'error') upload.error(new Error('refused'));
      else upload.complete();
    }
    expect(isLoading).toEqual([false, true, false, true, false, true, false]);
  });
});
