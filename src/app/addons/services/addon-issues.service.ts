/*
 * Checks a freshly loaded catalogue for add-ons that need attention and hands them to the
 * diagnostics as issues. `report` runs three checks: suspended add-ons, the year of service and
 * roaming counters. Each finding goes through `put`, which notes its id in `reported`; at the end
 * the issues whose ids were not noted are dropped. The year of service also uses the scheduled
 * issues in memory, so its offer can outlast a single catalogue. `settle` works outside that
 * cycle, for an add-on that was just ordered.
 */
import { Service, inject } from '@angular/core';
import { CountersService } from '../../core/account/counters.service';
import { EOkMemoryService } from '../../core/account/e-ok-memory.service';
import { EOkService } from '../../core/account/e-ok.service';
import { parseMoment } from '../../core/common/dates';
import { getCacheDateTime, momentInKyiv } from '../../core/common/kyiv-time';
import { split } from '../../core/common/lists';
import { fillHtml } from '../../core/common/placeholders';
import { readPrice } from '../../core/common/readers';
import { DAY_MS } from '../../core/common/times';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { ServiceMarker, ServiceState } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { AddonServices } from '../../core/tables/addon-services';
import { AllowanceBucket } from '../../core/tables/counters';
import {
  EOK_CATEGORY_SERVICES,
  EOkAction,
  EOkCategory,
  EOkDetailEvent,
  EOkIssue,
} from '../../core/tables/e-ok';
import { LinkKey } from '../../core/tables/link-key';
import { Routes } from '../../core/tables/routes';
import { SettingKey } from '../../core/tables/setting-key';
import { AnalyticsService } from '../../device/analytics/analytics.service';
import { EokEvent } from '../../device/analytics/tables/eok-event';
import { AddonRowService } from './addon-row.service';

/** A yearly add-on is due for renewal so many days before its end. */
const RENEWAL_DAYS = 31;
const DETAILS = Routes.main.pages.addons.pages.details.url;

/** Tells the diagnostics of the number which add-ons need attention. */
@Service()
export class AddonIssuesService {
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogService);
  private readonly counters = inject(CountersService);
  private readonly diagnostics = inject(EOkService);
  private readonly memory = inject(EOkMemoryService);
  private readonly row = inject(AddonRowService);
  private readonly wording = inject(WordingService);

  /** The ids of the add-ons that were reported from the last catalogue. */
  private readonly reported = new Set<string | undefined>();

  /**
   * The order matters: the ids are cleared first, the checks fill them again, and `keepOnly` then
   * removes what is no longer true. Clearing later would drop the issues just found. `endCheck`
   * comes last, when the category is complete.
   */
  report({ myServices, productOffering, ultra }: AddonServices): void {
    this.reported.clear();
    for (const addon of ultra) this.reportSuspended(addon);
    // The offered add-ons are searched before the active ones, and just the first match is used.
    const year = [...productOffering, ...myServices].find(
      ({ category }) => category?.type === ServiceMarker.YEAR_OF_SERVICE,
    );
    if (year) this.reportYearOfService(year);
    for (const counter of this.counters.counters) this.reportRoaming(counter, myServices);
    this.diagnostics.keepOnly(EOkCategory.SERVICES, ({ issueID }) => this.reported.has(issueID));
    this.diagnostics.endCheck(EOkCategory.SERVICES);
  }

  /** Removes the issues of an add-on that was ordered, even before the catalogue shows it. */
  settle(code: string, isDone: boolean): void {
    // Acts at once on what is already reported, without waiting for the next `report`.
    this.diagnostics.keepOnly(EOkCategory.SERVICES, ({ issueID }) => issueID !== code);
    // While the outcome is uncertain the schedule is kept, so that a later catalogue can raise the
    // offer again.
    if (isDone) this.memory.removeScheduledIssueById(code);
  }

  /**
   * The issue carries the add-on itself, marked as opened from the diagnostics, and is valid for
   * one day.
   */
  private reportSuspended(addon: AddonItem): void {
    const { name, link } = this.wording.getWording(LinkKey.E_OK_ULTRA);
    this.analytics.logEvent(EokEvent.ULTRA, { addons_name: addon.name });
    this.put({
      title: fillHtml(name, { name: addon.name }),
      description: link,
      ...redirection,
      validFor: getCacheDateTime({ days: 1 }),
      addon: { ...addon, isNavigationFromEOk: true },
      issueID: addon.id,
      firebaseDetail: EOkDetailEvent.ULTRA,
    });
  }

  /** Remembers when the year of service ends, so that the diagnostics can offer a new one on the next day. */
  private reportYearOfService(addon: AddonItem): void {
    // Works in two phases across several catalogues. While the add-on is active, its end is put on
    // the schedule; once it is no longer active and the scheduled time has come, the offer is
    // made.
    const { id, productCharacteristics, qualificationItemResult } = addon;
    const { dateTo, isAllowedToActivate } = productCharacteristics;
    const scheduled = this.memory.getScheduledIssueById(id);
    if (qualificationItemResult === ServiceState.ACTIVE) {
      // Without an end there is nothing to plan, and an existing entry is not written twice.
      if (!dateTo || scheduled) return;
      // With 30 days left the entry is made, with 31 full days or more it is not yet. An end that
      // has already passed gives a negative difference and is scheduled as well.
      if (parseMoment(dateTo).getTime() - Date.now() < RENEWAL_DAYS * DAY_MS) {
        this.memory.addIssueToSchedule({ id, startAt: momentInKyiv(dateTo, 1).toISOString() });
      }
      // An active add-on is not offered, even if its scheduled time has come.
      return;
    }
    // Three conditions must hold for the offer: it was scheduled while active, the operator allows
    // the activation, and the start has been reached.
    if (!scheduled || !isAllowedToActivate || parseMoment(scheduled.startAt).getTime() > Date.now()) return;
    const { name, link } = this.wording.getWording(LinkKey.E_OK_GBA);
    this.analytics.logEvent(EokEvent.GBA);
    this.put({
      title: name,
      description: link,
      action: EOkAction.ADD_SERVICE,
      actionButtonText: 'buttons.activate',
      cancelButtonText: 'buttons.z-ez-cancel',
      addon: { ...addon, isNavigationFromEOk: true },
      issueID: id,
      isScheduled: true,
    });
  }

  /**
   * Warns about a roaming add-on through its counter. Two settings list the counters concerned,
   * and a counter in neither is skipped. The weekly list is asked first and also decides which
   * analytics event and detail are sent.
   */
  private reportRoaming(counter: AllowanceBucket, active: readonly AddonItem[]): void {
    const { bucketType, unusedPercent } = counter;
    const isWeekTalk = this.isListed(SettingKey.ROAMING_MIRROR_COUNTER_WEEK, bucketType);
    if (!isWeekTalk && !this.isListed(SettingKey.ROAMING_MIRROR_COUNTERS, bucketType)) return;
    // The counter names no add-on, so the match goes by `serviceCounter`. Add-ons without a text
    // for their end are passed over.
    const addon = active.find(
      ({ productCharacteristics, endDate }) =>
        endDate && productCharacteristics.serviceCounter === bucketType,
    );
    // after a renewal the counter is updated last, and still shows the old state
    if (!addon || addon.process) return;
    const minimum = readPrice(this.catalog.settings()[SettingKey.ROAMING_MIRROR_COUNTER_WEEK_MIN_COUNT]);
    // The limit itself counts as used up: with a minimum of 10, 10 percent left warns and 11 does
    // not. If either value is unknown, this is false and just the end date can cause a warning.
    const isUsedUp = minimum !== undefined && unusedPercent !== undefined && unusedPercent <= minimum;
    const { dateTo } = addon.productCharacteristics;
    const isEnding = endsWithinDay(dateTo);
    if (!isEnding && !isUsedUp) return;

    // If the add-on is both ending and used up, the end is what the user is told.
    const key = isEnding ? LinkKey.ROAMING_MIRROR_COUNTER_END_DATE : LinkKey.ROAMING_MIRROR_COUNTER_REMAIN;
    const { name, link } = this.wording.getWording(key);
    const warning = { title: fillHtml(name, { name: addon.name }), description: link };
    this.analytics.logEvent(EokEvent.ROAMING);
    this.analytics.logEvent(isWeekTalk ? EokEvent.ROAMING_WEEK_TALK : EokEvent.ROAMING_DRAVO);
    // This issue is known by the code of the counter, not by the id of the add-on as in the other
    // checks.
    this.put({
      ...warning,
      ...redirection,
      validFor: dateTo ?? '',
      addon: { ...addon, warning },
      issueID: bucketType,
      firebaseDetail: isWeekTalk ? EOkDetailEvent.ROAMING_WEEK_TALK : EOkDetailEvent.ROAMING_DRAVO,
      counterCode: bucketType,
    });
    // Comparing the titles spares a write when the same warning is found again in the next
    // catalogue.
    if (addon.warning?.title !== warning.title) this.keepWarning(addon.id, warning);
  }

  /** Stores the warning with the add-on, as its page shows it, too. */
  private keepWarning(code: string, warning: NonNullable<AddonItem['warning']>): void {
    // The issue has already been reported by now, so a failure to store the warning is just
    // logged.
    this.row
      .changeAddon(code, (addon) => ({ ...addon, warning }))
      .subscribe({ error: (error: unknown) => console.warn('The warning was not kept', error) });
  }

  /**
   * Splits the setting into codes and compares whole entries, so a code that is merely part of a
   * longer one does not match.
   */
  private isListed(key: SettingKey, code: string): boolean {
    return split(String(this.catalog.settings()[key] ?? '')).includes(code);
  }

  /**
   * New checks have to go through here: an issue put directly would not be in `reported`, and the
   * end of `report` would remove it. The icon stands before the spread, so an issue can bring its
   * own.
   */
  private put(issue: EOkIssue): void {
    this.reported.add(issue.issueID);
    this.diagnostics.putCategory({ ...EOK_CATEGORY_SERVICES, items: [{ icon: 'error', ...issue }] });
  }
}

/**
 * Declared below the class, which works because the methods read it when they run, after the
 * module has been evaluated.
 */
const redirection = {
  action: EOkAction.REDIRECT,
  actionButtonText: 'buttons.more-details',
  url: DETAILS,
} as const;

/**
 * True just between now and one day ahead. Five hours left gives true; a past end, exactly one day
 * and a missing date (counted as 0) give false.
 */
function endsWithinDay(dateTo: string | undefined): boolean {
  const remaining = dateTo ? parseMoment(dateTo).getTime() - Date.now() : 0;
  return remaining > 0 && remaining < DAY_MS;
}
