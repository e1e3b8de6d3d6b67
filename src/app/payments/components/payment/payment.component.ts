import {
  Component,
  DOCUMENT,
  ElementRef,
  OnDestroy,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { TranslatePipe } from '@ngx-translate/core';
import { KeyboardService } from '../../../device/keyboard.service';
import { BRIDGE } from '../../../device/plugins/bridge';
import { RkSpinnerComponent } from '../../../kit/spinner/rk-spinner.component';
import { toPageAddress } from '../../services/page-address';

/** Milliseconds that iPhones need to notice that a field has the keyboard. */
const KEYBOARD_DELAY = 50;

/** Shows a page of the payment provider in a frame, from which it cannot replace the app. */
@Component({
  selector: 'app-payment',
  imports: [RkSpinnerComponent, TranslatePipe],
  template: `
    @if (address(); as page) {
      <iframe
        #frame
        title=""
        [attr.aria-label]="'refill.bank-page' | translate"
        sandbox="allow-scripts allow-forms allow-same-origin allow-popups"
        [src]="page"
        (load)="onLoad()"
      ></iframe>
      @if (!isLoaded()) {
        <rk-spinner />
      }
    }
  `,
  styles: `
    :host {
      position: relative;
      display: flex;
      min-height: 100%;
    }

    iframe {
      flex: 1;
      border: 0;
      background: #fff; // the page is the provider's, and so are its colours
    }

    rk-spinner {
      position: absolute;
      inset: 0;
      margin: auto;
      width: 160px;
      height: fit-content;
    }
  `,
  host: { '(document:visibilitychange)': 'onLookAway()', '(window:pagehide)': 'isClosing = true' },
})
export class PaymentComponent implements OnDestroy {
  readonly frameUrl = input('');
  /**
   * Called once the payer may have agreed: he has gone on from the first page, or has left the app for a
   * moment.
   */
  readonly whenGoneOn = input<() => void>();

  private readonly bridge = inject(BRIDGE);
  private readonly document = inject(DOCUMENT);
  private readonly keyboard = inject(KeyboardService);
  private readonly sanitizer = inject(DomSanitizer);
  /** The page has loaded. Until then the frame is white, as a bank can take its time. */
  protected readonly isLoaded = signal(false);
  /** Whoever loads the app anew, or closes its tab, has looked at nothing else. */
  protected isClosing = false;
  private pages = 0;
  private hasGoneOn = false;
  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');

  /** The address comes from the middleware. There are many banks, so only its kind can be checked. */
  protected readonly address = computed(() => {
    const address = toPageAddress(this.frameUrl());
    return address && this.sanitizer.bypassSecurityTrustResourceUrl(address);
  });

  /**
   * Called for each page in the frame. Browsers also report the empty one at the start, which the app can
   * read.
   */
  protected onLoad(): void {
    if (this.frame()?.nativeElement.contentDocument) return;
    this.isLoaded.set(true);
    if (++this.pages === 2) this.goOn();
  }

  /**
   * Called when the app is hidden: many banks ask for the yes in their own app, and their page does not
   * change.
   */
  protected onLookAway(): void {
    const isElsewhere = this.document.visibilityState === 'hidden' && !this.isClosing;
    if (this.isLoaded() && isElsewhere) this.goOn();
  }

  private goOn(): void {
    if (!this.hasGoneOn) this.whenGoneOn()?.();
    this.hasGoneOn = true;
  }

  ngOnDestroy(): void {
    const { activeElement } = this.document;
    if (activeElement instanceof HTMLElement) activeElement.blur();
    this.frame()?.nativeElement.blur();
    if (this.bridge.platform === 'ios') this.takeKeyboardAway();
  }

  /** Closes the keyboard. That of a closed frame stays open until a field of the app has had the focus. */
  private takeKeyboardAway(): void {
    const field = this.document.createElement('input');
    field.style.cssText = 'position: fixed; width: 0; height: 0; opacity: 0';
    this.document.body.append(field);
    field.focus();
    setTimeout(() => {
      field.blur();
      field.remove();
      this.keyboard.close().subscribe();
    }, KEYBOARD_DELAY);
  }
}
