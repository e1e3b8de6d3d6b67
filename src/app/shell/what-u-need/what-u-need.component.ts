import { Component, ElementRef, computed, inject, signal, viewChildren } from '@angular/core';
import { NavController } from '@ionic/angular/common';
import { TranslatePipe } from '@ngx-translate/core';
import { finalize } from 'rxjs';
import { ToolbarType } from '../../core/tables/appearance';
import { Routes } from '../../core/tables/routes';
import { RkAccordionComponent } from '../../kit/accordion/rk-accordion.component';
import { RkButtonComponent } from '../../kit/button/rk-button.component';
import {
  CoinsIcon,
  LoanIcon,
  NumberFourIcon,
  NumberOneIcon,
  NumberThreeIcon,
  NumberTwoIcon,
  NumbersIcon,
  SimIcon,
} from '../../kit/icons/app-icons';
import { IconRegistry } from '../../kit/icons/icon-registry';
import { PlansIcon, UserIcon } from '../../kit/icons/kit-icons';
import { RkStickyWrapperComponent } from '../../kit/layout/rk-sticky-wrapper.component';
import { PageComponent } from '../page/page.component';
import { ExternalNavigationDirective } from '../step-list/external-navigation.directive';
import { WhatUNeedBlockType } from '../step-list/step-list-item';
import { StepListComponent } from '../step-list/step-list.component';
import { ToolbarComponent } from '../toolbar/toolbar.component';
import { TermsLinkTarget, WHAT_U_NEED } from './what-u-need';

/** Tells what it takes to connect a number before anything is begun. */
@Component({
  selector: 'app-what-u-need',
  imports: [
    ExternalNavigationDirective,
    PageComponent,
    RkAccordionComponent,
    RkButtonComponent,
    RkStickyWrapperComponent,
    StepListComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './what-u-need.component.html',
  styleUrl: './what-u-need.component.scss',
})
export class WhatUNeedComponent {
  private readonly navigation = inject(NavController);
  private readonly terms = viewChildren(RkAccordionComponent, { read: ElementRef<HTMLElement> });

  protected readonly view = inject(WHAT_U_NEED);
  protected readonly toolbar = ToolbarType.ACTIONS;
  protected readonly types = WhatUNeedBlockType;
  private readonly looks = signal(0);
  protected readonly config = computed(() => {
    this.looks();
    return this.view.config;
  });
  protected readonly isLeaving = signal(false);

  constructor() {
    const numbers = [NumberOneIcon, NumberTwoIcon, NumberThreeIcon, NumberFourIcon];
    const icons = [CoinsIcon, LoanIcon, NumbersIcon, PlansIcon, SimIcon, UserIcon];
    inject(IconRegistry).registerIcon([...numbers, ...icons]);
  }

  ionViewWillEnter(): void {
    this.looks.update((count) => count + 1);
  }

  protected follow(target: string): void {
    this.view.follow(target);
    if (target !== TermsLinkTarget.TERMS_OF_CONTRACT) return;
    this.terms()[0]?.nativeElement.scrollIntoView({ behavior: 'smooth', block: 'start' });
  }

  protected next(): void {
    if (this.isLeaving()) return;
    this.isLeaving.set(true);
    this.view
      .next()
      .pipe(finalize(() => this.isLeaving.set(false)))
      .subscribe({ error: () => undefined });
  }

  protected close(): void {
    void this.navigation.navigateRoot(Routes.main.pages.home.url, { animationDirection: 'back' });
  }
}
