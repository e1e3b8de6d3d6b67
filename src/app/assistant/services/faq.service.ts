/*
 * Fetches the assistant's questions and prepares them for display. `getFaq` sends the request with
 * cache settings; `complete` then adds the question about widgets from the catalog and gives each
 * question the icon for the current theme. Sorting and filtering are left to the menu service.
 */
import { Service, inject } from '@angular/core';
import { Observable, defer, map } from 'rxjs';
import { Environment } from '../../core/common/environment';
import { FreshnessService } from '../../core/common/freshness.service';
import { TransporterService } from '../../core/middleware/transporter.service';
import { CatalogService } from '../../core/settings/catalog.service';
import { StorageService } from '../../core/storage/storage.service';
import { HttpMethod } from '../../core/tables/http';
import { LinkKey } from '../../core/tables/link-key';
import { MwProfile } from '../../core/tables/mw-profile';
import { SettingKey } from '../../core/tables/setting-key';
import { ThemeService } from '../../device/appearance/theme.service';
import { DeliveredFaqQuestion, FaqContent } from '../tables/faq';

/**
 * One name serves as the end of the path, the request header and the cache key.
 */
const profile = MwProfile.FAQ;
/** The ids of the pictures for the question about widgets, which the operator keeps. */
const WIDGET_PICTURES = { light: '3485', dark: '3482' } as const;

/** The questions that the assistant can answer. */
@Service()
export class FaqService {
  private readonly catalog = inject(CatalogService);
  private readonly freshness = inject(FreshnessService);
  private readonly storage = inject(StorageService);
  private readonly theme = inject(ThemeService);
  private readonly transporter = inject(TransporterService);

  /** The questions; null if there is neither a connection nor an earlier answer. */
  getFaq(): Observable<FaqContent | null> {
    // `defer` puts off reading the setting and the freshness until someone subscribes, so a reload
    // works with their current values.
    return defer(() => {
      const request = { url: `${Environment.rkUrl}/entity/api/functions/${profile}`, headers: { profile } };
      // A setting that is missing, zero or not a number becomes undefined, while "60" gives 60.
      const ttl = Number(this.storage.get(SettingKey.DB_TTL_FAQ)) || undefined;
      const cache = { key: profile, expired: this.freshness.minutes(), ttl };
      return this.transporter.of<FaqContent<DeliveredFaqQuestion>>(HttpMethod.GET, request, cache);
    }).pipe(map((content) => content && this.complete(content)));
  }

  /**
   * Does not run for a null answer: the question about widgets is then not added either, and the
   * menu shows its error.
   */
  private complete({ questions }: FaqContent<DeliveredFaqQuestion>): FaqContent {
    // Read once for each answer, so a later change of theme does not alter the icons of a list
    // already delivered.
    const { isDarkTheme } = this.theme;
    return {
      questions: [...questions, ...this.aboutWidgets()].map((question) => ({
        ...question,
        icon: isDarkTheme ? question.darkImageUrl : question.lightImageUrl,
      })),
    };
  }

  /** The question about widgets. It only shows if the operator has a text for it. */
  private aboutWidgets(): DeliveredFaqQuestion[] {
    const { name: question, link } = this.catalog.links()[LinkKey.WIDGET_REWORK_FAQ] ?? {};
    if (!question || !link) return [];
    // The order of the pictures must match the names on the left. Without a base address its empty
    // value is passed on, not a path that begins with a slash.
    const [lightImageUrl, darkImageUrl] = [WIDGET_PICTURES.light, WIDGET_PICTURES.dark].map(
      (picture) => Environment.imagesUrl && `${Environment.imagesUrl}/${picture}`,
    );
    return [{ id: 0, priority: 0, question, link, lightImageUrl, darkImageUrl }];
  }
}
