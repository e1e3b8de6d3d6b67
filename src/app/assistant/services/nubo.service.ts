import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { BehaviorSubject, Observable, Subject, filter, map, take, tap, timer } from 'rxjs';
import { SharedService } from '../../core/bus/shared.service';
import { CatalogConstants } from '../../core/settings/catalog-constants';
import { Routes } from '../../core/tables/routes';
import { NuboAnimationState } from '../../kit/nubo/nubo-animation-state';
import type { NuboAnimationOptions } from '../../kit/nubo/rk-nubo.component';

const GREETING_DELAY = 2000;

/** Chooses the look of the assistant in the bottom panel, and when he greets. */
@Service()
export class NuboService {
  private readonly catalog = inject(CatalogConstants);
  private readonly router = inject(Router);
  private readonly shared = inject(SharedService);

  readonly animationOptions$ = new BehaviorSubject<NuboAnimationOptions | null>(null);
  /** Fires when the home page has loaded. */
  readonly greetingAnimation$ = new Subject<void>();

  get skinName(): string | undefined {
    return this.catalog.nuboSkinName();
  }

  /** The animation of the greeting. Without one he does not greet. */
  get greetingEmotionName(): string | undefined {
    return this.catalog.nuboEmotionName();
  }

  /** Greets once the home page no longer moves. Answers before that. */
  handleInitialGreetingAnimation(): Observable<void> {
    return this.greetingAnimation$.pipe(
      take(1),
      tap(() => timer(GREETING_DELAY).subscribe(() => this.greet())),
    );
  }

  /** Greets when the subscriber comes back from another app. */
  handleAppStateGreetingAnimation(): Observable<void> {
    return this.shared.getAppState().pipe(
      filter(({ isActive }) => isActive && this.router.url.includes(Routes.main.pages.home.url)),
      map(() => this.greet()),
    );
  }

  private greet(): void {
    const state = this.greetingEmotionName;
    if (state) this.animationOptions$.next({ state: state as NuboAnimationState });
  }
}
