/*
 * Turns a tap on a story's button into an action: dialling a code, opening a market, going to a
 * page of the app or opening an address outside. The item comes from the player, which knows the
 * step on view, so nothing about the story is kept here. The ways that lead out of the app pause
 * the player first, while a page of the app closes it. Each way is reported to both the analytics
 * and the operator's statistic before it is taken.
 */
import { Service, inject } from '@angular/core';
import { catchError, of, take } from 'rxjs';
import type { DeviceInfo } from '@capacitor/device';
import { ErrorToasterService } from '../../core/middleware/error-toaster.service';
import { WordingService } from '../../core/settings/wording.service';
import { StorageService } from '../../core/storage/storage.service';
import { LinkKey } from '../../core/tables/link-key';
import { StatisticOperation } from '../../core/tables/statistic-operation';
import { StorageKey } from '../../core/tables/storage-key';
import { EventParams } from '../../device/analytics/analytics.service';
import { StoryEvent } from '../../device/analytics/tables/stories-event';
import { BrowserService } from '../../device/browser.service';
import { RedirectionService } from '../../device/links/redirection.service';
import { MarketService } from '../../device/market.service';
import { BRIDGE } from '../../device/plugins/bridge';
import { WINDOW } from '../../device/plugins/window';
import { StoryItemType, StoryTemplateItem } from '../tables/story';
import { StoryBlockType } from '../tables/story-window';
import { StoriesService } from './stories.service';
import { StoryWindowService } from './story-window.service';

/** From this version of iOS on, apps cannot dial such codes. */
const NO_USSD_VERSION = [15, 4] as const;

/** Does what the button of a story's step says. */
@Service()
export class StoryButtonsService {
  private readonly bridge = inject(BRIDGE);
  private readonly browser = inject(BrowserService);
  private readonly errors = inject(ErrorToasterService);
  private readonly market = inject(MarketService);
  private readonly player = inject(StoryWindowService);
  private readonly redirection = inject(RedirectionService);
  private readonly storage = inject(StorageService);
  private readonly stories = inject(StoriesService);
  private readonly window = inject(WINDOW);
  private readonly wording = inject(WordingService);

  /** Carries out a tap on the button of the current step. */
  openButton(): void {
    // The kind is matched as a part of the item's name, so one lookup can find a plain, a USSD or
    // a market button. The first match in the step wins.
    const item = this.player.getStepTemplateItemByClassification(StoryBlockType.BUTTONS);
    // The two special names are tested before isAppPage, because the mapper sets that flag on any
    // item not marked for the browser, these buttons included.
    if (item?.name === StoryItemType.USSD_BUTTON) this.handleOpenUSSD(item);
    else if (item?.name === StoryItemType.MARKET_BUTTON) this.handleOpenMarket(item.appID);
    else if (item?.isAppPage) this.handleOpenPage(item.url);
    else if (item) this.handleOpenUrl(item.url);
  }

  private handleOpenPage(link: string): void {
    this.report(StoryEvent.INNER_LINK, { link });
    // closed here first, as the new page would close the player without saying which story was open
    this.player.handleCloseStories(false);
    this.redirection.urlMapper(link);
  }

  /** Opens an address outside. The story waits until the app is back; if the address fails, it goes on. */
  private handleOpenUrl(link: string): void {
    this.player.pause();
    this.report(StoryEvent.OUTER_LINK, { link });
    this.browser
      .openBrowser(link)
      .pipe(
        take(1),
        catchError(() => of(null)),
      )
      .subscribe((isOpen) => {
        // An answer of false and an error turned into null end alike. After a success nothing here
        // resumes the story; the player does that itself when the app becomes active again.
        if (!isOpen) this.player.play();
      });
  }

  private handleOpenMarket({ iOS, android }: StoryTemplateItem['appID']): void {
    this.player.pause();
    this.report(StoryEvent.MARKET_LINK);
    // The mapper writes an absent id as an empty string, which becomes undefined here. Platforms
    // other than iOS take the Android id.
    this.market.handleMarketOpening((this.bridge.platform === 'ios' ? iOS : android) || undefined);
  }

  private handleOpenUSSD({ ussd }: StoryTemplateItem): void {
    this.player.pause();
    this.report(StoryEvent.USSD_BUTTON, { ussd });
    if (this.bridge.platform === 'ios' && !this.isUssdDialled()) {
      this.errors.show(this.wording.getWording(LinkKey.STORIES_USSD_TOASTER_IOS).link);
    }
    this.window.open(`tel:${ussd}`, '_blank');
  }

  /**
   * The extras reach the analytics alone; the statistic gets the name of the event as its status.
   */
  private report(event: StoryEvent, extras: EventParams = {}): void {
    this.player.logEvent(event, extras);
    // the statistic has no code for a story's links
    this.stories.setStatistic({
      serviceCode: '',
      operationId: StatisticOperation.OPERATION_OPEN_LINK_STORY,
      status: event,
    });
  }

  private isUssdDialled(): boolean {
    const version = this.storage.get<DeviceInfo>(StorageKey.DEVICE_INFO)?.osVersion ?? '';
    // The parts are compared as numbers, so 9 is below 15, which a comparison of text would deny.
    // With the limit 15.4, "15.3.1" gives 15 and 3 and can dial, while "15.4" and "16.0" cannot. A
    // bare "15" gets 0 as its minor part. Without a stored version the major part is 0 too, which
    // counts as able to dial.
    const [major = 0, minor = 0] = version.split('.').map(Number);
    const [lastMajor, lastMinor] = NO_USSD_VERSION;
    return major < lastMajor || (major === lastMajor && minor < lastMinor);
  }
}
