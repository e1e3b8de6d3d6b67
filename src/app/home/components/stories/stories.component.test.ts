/*
 * Checks when the strip of stories opens and closes the player, with a fake player in place of the
 * real one. The fake writes the id of each opened story and the name of each logged event into one
 * array, so a test can compare both what happened and in which order. Its subject stands for the
 * open player: completing it is what the component sees as closing.
 */
import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { SharedService } from '../../../core/bus/shared.service';
import { StoryMapper } from '../../../stories/services/story-mapper';
import { StoryWindowService } from '../../../stories/services/story-window.service';
import { Story } from '../../../stories/tables/story';
import { StoriesComponent } from './stories.component';

describe('StoriesComponent', () => {
  // The ids go in as numbers, and the tests expect them back from the mapper as text, such as '7'.
  const list = new StoryMapper().mapStories(
    [3, 7, 9].map((id) => ({ id, title: `Story ${id}`, steps: [{}] })),
  );
  const stories = signal<readonly Story[] | null>(null);
  const opened: string[] = [];
  let closed$: Subject<undefined>;
  let isWanted: () => boolean;

  // The signal and the array are shared by all tests, so they are reset here before the component
  // exists. The array is emptied in place because the fake player keeps writing to the same one.
  async function create() {
    stories.set(null);
    opened.length = 0;
    const player = {
      // Each opening gets a new subject, so closed$ belongs to the latest story only.
      initDrawer: (all: Story[], index: number, options: { isWanted: () => boolean }) => {
        opened.push(all[index].id);
        isWanted = options.isWanted;
        return (closed$ = new Subject());
      },
      handleCloseStories: () => closed$.complete(),
      logEvent: (name: string) => opened.push(name),
    };
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: StoryWindowService, useValue: player }],
    });
    const fixture = TestBed.createComponent(StoriesComponent, {
      bindings: [inputBinding('stories', stories)],
    });
    await fixture.whenStable();
    const element: HTMLElement = fixture.nativeElement;
    return { element, shared: TestBed.inject(SharedService), settle: () => fixture.whenStable() };
  }

  it('keeps four places while the stories load', async () => {
    const { element, settle } = await create();
    expect(element.querySelectorAll('rk-skeleton')).toHaveLength(4);
    stories.set(list);
    await settle();
    expect(element.querySelectorAll('rk-skeleton')).toHaveLength(0);
  });

  it('opens the story that a push asks for once, when it is there, in place of the one on view, for this number alone', async () => {
    const { element, shared, settle } = await create();
    shared.setStoryFromPush('7');
    await settle();
    // The request came before the list, so it has to wait and must not be lost.
    expect(opened).toEqual([]);
    stories.set(list);
    // The component loads the player with a dynamic import, so the test polls until it has come.
    await vi.waitFor(() => expect(opened).toEqual(['7', 'stories_open_push']));
    closed$.complete();
    // A new array with the same stories makes the effect run again. The request was used up, so
    // nothing may open; the slice from 2 below would show it.
    stories.set([...list]);
    await settle();

    element.querySelector('button')!.click();
    await vi.waitFor(() => expect(opened.slice(2)).toEqual(['3']));
    // Story 3 is still open. It has to close first, and that lets the effect run again and open 9.
    shared.setStoryFromPush('9');
    await vi.waitFor(() => expect(opened.slice(3)).toEqual(['9', 'stories_open_push']));

    // another number is in use now
    const isClosed = vi.fn();
    closed$.subscribe({ complete: isClosed });
    stories.set(null);
    await settle();
    expect(isClosed).toHaveBeenCalledOnce();
  });

  it('opens no player that was long in coming over another number or over what was opened meanwhile', async () => {
    const { element, settle } = await create();
    stories.set(list);
    await settle();
    element.querySelector('button')!.click();
    await vi.waitFor(() => expect(opened).toEqual(['3']));
    expect(isWanted()).toBe(true);
    // An inert host stands for a page that something else covers. The check applies because this
    // story was opened by a tap.
    element.setAttribute('inert', '');
    expect(isWanted()).toBe(false);

    const loading$ = closed$;
    // With closing made to do nothing, only the component's own unsubscribe can leave the subject
    // without an observer.
    vi.spyOn(TestBed.inject(StoryWindowService), 'handleCloseStories').mockReturnValue();
    stories.set(null);
    await settle();
    expect(loading$.observed).toBe(false);
  });
});
