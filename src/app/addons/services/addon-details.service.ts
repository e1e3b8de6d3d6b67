import { Service, inject, signal } from '@angular/core';
import { EMPTY, Observable, Subject, catchError, map, of, switchMap, tap } from 'rxjs';
import { ProductTemplate } from '../../core/settings/product-template';
import { ServiceState } from '../../core/tables/addon';
import { AddonItem } from '../../core/tables/addon-item';
import { AddonServices } from '../../core/tables/addon-services';
import { AddOnsService } from './add-ons.service';
import { findByCode } from './addon-category';
import { AddonsPresentationService } from './addons-presentation.service';

/** The add-on that a page is about, with what the operator writes of it. Each page provides its own. */
@Service({ autoProvided: false })
export class AddonDetailsService {
  private readonly addons = inject(AddonsPresentationService);
  private readonly api = inject(AddOnsService);

  readonly addon = signal<AddonItem | null>(null);
  /** The operator's texts. Null while they load; empty if there are none, or they cannot be loaded. */
  readonly template = signal<ProductTemplate['data'] | null>(null);
  /** The add-ons of the number, once they were loaded to find this one. */
  readonly services = signal<AddonServices | null>(null);
  readonly isFailed = signal(false);

  private readonly shown$ = new Subject<AddonItem>();

  constructor() {
    this.shown$
      .pipe(switchMap((addon) => this.loadTemplate(addon)))
      .subscribe((data) => this.template.set(data));
  }

  show(addon: AddonItem): void {
    if (addon.id !== this.addon()?.id) this.template.set(null);
    this.addon.set(addon);
    this.shown$.next(addon);
  }

  /** Shows the add-on as it is now and answers with it; null when the number cannot have it. */
  read(code: string): Observable<AddonItem | null> {
    this.isFailed.set(false);
    const isFirst = !this.services();
    return this.addons.getServices().pipe(
      tap((services) => this.services.set(services)),
      map((services) => {
        if (!services) throw new Error('The add-ons are not known');
        const { myServices, productOffering, ultra } = services;
        return findByCode([...myServices, ...productOffering, ...ultra], code) ?? null;
      }),
      // the page has the same add-on already, and is loading all that depends on it
      tap((addon) => addon && !(isFirst && this.isShown(addon)) && this.show(addon)),
      catchError(() => {
        // what is on screen stays
        this.isFailed.set(!this.addon());
        return EMPTY;
      }),
    );
  }

  private isShown(addon: AddonItem): boolean {
    return JSON.stringify(addon) === JSON.stringify(this.addon());
  }

  private loadTemplate(addon: AddonItem): Observable<NonNullable<ProductTemplate['data']>> {
    const isActive = addon.qualificationItemResult === ServiceState.ACTIVE;
    const template = addon.templateId ? this.api.getAddonTemplate(addon, isActive) : of(null);
    return template.pipe(
      catchError(() => of(null)),
      map((answer) => answer?.data ?? {}),
    );
  }
}
