/*
 * Describes the page shown before a prepaid number moves to a contract, and handles what is tapped
 * on it. The page reads its blocks from the config, and hands taps back as an action, a link
 * target or an expanded title, most of which end in an analytics event. Going on checks that a
 * plan is chosen and that the identity can be proved, then begins the flow and opens the migration
 * page. One setting, for Bank ID, decides the document text, the first step and whether Diia is
 * needed at all, so these agree with each other.
 */
import { Service, inject } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { Observable, of, switchMap, tap } from 'rxjs';
import { CatalogService } from '../../core/settings/catalog.service';
import { WordingService } from '../../core/settings/wording.service';
import { readJson } from '../../core/storage/read-json';
import { LinkKey } from '../../core/tables/link-key';
import { SimType, VerificationFlow } from '../../core/tables/product-order';
import { Routes } from '../../core/tables/routes';
import { SettingKey } from '../../core/tables/setting-key';
import { AnalyticsService, EventParams } from '../../device/analytics/analytics.service';
import { PlanMigrationEvent } from '../../device/analytics/tables/plans-event';
import { StepListItem, WhatUNeedAction, WhatUNeedBlockType } from '../../shell/step-list/step-list-item';
import { TermsLinkTarget, WhatUNeedConfig, WhatUNeedView } from '../../shell/what-u-need/what-u-need';
import { DiiaAppService } from '../../verification/services/diia-app.service';
import { MigrationFlowService } from './migration-flow.service';
import { ProjectOfContractService } from './project-of-contract.service';

/**
 * Sent with each event from this service, and also handed to the Diia install modal.
 */
const EVENT_PARAMS = { initializer: 'prp-to-pop', index: SimType.DEFAULT };

/** What it takes to move a prepaid number to a contract. */
@Service()
export class MigrationWhatUNeedService implements WhatUNeedView {
  private readonly analytics = inject(AnalyticsService);
  private readonly catalog = inject(CatalogService);
  private readonly contract = inject(ProjectOfContractService);
  private readonly diia = inject(DiiaAppService);
  private readonly flow = inject(MigrationFlowService);
  private readonly navigation = inject(NavController);
  private readonly wording = inject(WordingService);

  readonly isCloseShow = true;

  /**
   * Built anew on each read, so it follows the current settings and wordings, but two reads never
   * give the same object.
   */
  get config(): WhatUNeedConfig {
    const terms = this.terms();
    return {
      pageTitle: 'what-u-need.prp-to-pop-migration.title',
      blocks: [
        {
          title: 'what-u-need.prp-to-pop-migration.before-connection.title',
          type: WhatUNeedBlockType.STATIC,
          items: [this.documents()],
        },
        {
          title: 'what-u-need.new-sale.during-connection.title',
          type: WhatUNeedBlockType.STATIC,
          items: this.steps().map((title, index) => ({ iconName: `number_${index + 1}`, title })),
        },
        {
          title: '',
          type: WhatUNeedBlockType.ACTION,
          actionType: WhatUNeedAction.CONTRACT,
          items: [
            {
              iconName: 'loan',
              title: 'what-u-need.prp-to-pop-migration.project-of-contract.step-1.title',
              description: 'what-u-need.prp-to-pop-migration.project-of-contract.step-1.description',
            },
          ],
        },
        ...(terms.length
          ? [
              {
                title: 'what-u-need.prp-to-pop-migration.terms-of-transition.title',
                type: WhatUNeedBlockType.EXPANDED,
                items: terms,
              },
            ]
          : []),
      ],
      stickyContent: {
        description: 'what-u-need.prp-to-pop-migration.stickyContent.description',
        targetClass: TermsLinkTarget.TERMS_OF_CONTRACT,
      },
    };
  }

  open(action: WhatUNeedAction | undefined): void {
    // The contract block is the one block here with an action; an undefined or different action
    // does nothing.
    if (action !== WhatUNeedAction.CONTRACT) return;
    this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_CONTRACT);
    // Called without a key, so the form opens empty. If the contract's text cannot be loaded,
    // nothing is emitted and no close event is logged.
    this.contract.init().subscribe(() => this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_CONTRACT_CLOSE));
  }

  follow(target: string): void {
    // The contract link is only logged here, and then stops at the next check. Diia's link is
    // logged and also opens the app. Other targets do nothing.
    if (target === TermsLinkTarget.TERMS_OF_CONTRACT)
      this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_AGREEMENT);
    if (target !== TermsLinkTarget.DIIA) return;
    this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_LINK_DIIA);
    this.diia.openDiia().subscribe();
  }

  expand(title: string): void {
    this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_DETAILS, { title });
  }

  /** Goes on to the contract, if there is a way to prove the identity. */
  next(): Observable<unknown> {
    // after a reload the chosen plan is not known any more
    if (!this.flow.data().planId) return of(this.navigation.navigateRoot(Routes.main.pages.plans.url));
    // With Bank ID on, Diia is not asked about, so a phone without it can still go on.
    const isPossible = this.isBankIdAvailable ? of(true) : this.diia.isDiiaAvailable();
    return isPossible.pipe(
      switchMap((isAvailable) => {
        if (!isAvailable) {
          // The flow is not begun on this path, and no start event is logged. The payer of
          // attention is the modal, whose result becomes the result of next().
          return this.diia.handleDiiaInstallModal(VerificationFlow.PRP_TO_POP_MIGRATION, EVENT_PARAMS);
        }
        return of(null).pipe(
          tap(() => {
            // The flow begins before the page opens, so the page never starts ahead of it.
            this.flow.begin();
            this.logEvent(PlanMigrationEvent.TARIFFS_MIGRATION_START);
            void this.navigation.navigateForward(Routes.connections.pages.prpToPopMigration.url);
          }),
        );
      }),
    );
  }

  private documents(): StepListItem {
    const key = this.isBankIdAvailable
      ? LinkKey.PRP_TO_POP_BANK_ID_WHAT_U_NEED_DIIA_INFO
      : LinkKey.PRP_TO_POP_MIGRATION_BEFORE_CONNECTION;
    return {
      imageUrl: this.diia.picture,
      title: this.wording.getWording(key).link,
      targetClass: TermsLinkTarget.DIIA,
    };
  }

  /**
   * The order matters, as the config numbers the icons by position: index 0 gets number_1 and
   * index 3 gets number_4. Only the first title depends on the setting.
   */
  private steps(): string[] {
    return [
      this.isBankIdAvailable
        ? 'bank-id.verify-identity'
        : 'what-u-need.prp-to-pop-migration.during-connection.step-1.title',
      'what-u-need.prp-to-pop-migration.during-connection.step-2.title',
      'what-u-need.prp-to-pop-migration.during-connection.step-3.title',
      'what-u-need.prp-to-pop-migration.during-connection.step-4.title',
    ];
  }

  /** The conditions of the contract, which the operator stores as JSON in the wording's name. */
  private terms(): StepListItem[] {
    const terms = readJson(this.wording.getWording(LinkKey.PRP_TO_POP_MIGRATION_TERMS_OF_CONTRACT).name);
    // Anything but an array becomes an empty list, and the config then leaves out the whole terms
    // block.
    const list: { title?: string; content?: string }[] = Array.isArray(terms) ? terms : [];
    return list.map(({ title, content }) => ({ title, description: content }));
  }

  private get isBankIdAvailable(): boolean {
    return this.catalog.isFeatureAvailable(SettingKey.PRP_TO_POP_MIGRATION_IS_BANK_ID_ENABLED);
  }

  /**
   * Params come last in the merge, so they would replace a shared value of the same name.
   * Expanding a block, for example, sends initializer, index and title.
   */
  private logEvent(name: string, params: EventParams = {}): void {
    this.analytics.logEvent(name, { ...EVENT_PARAMS, ...params });
  }
}
