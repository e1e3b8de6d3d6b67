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

/** iPhones need this long to notice that a field has the keyboard. */
const KEYBOARD_DELAY = 50;

/** A page of the payment provider, and nothing else: it cannot put itself in the place of the app. */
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
  host: { '(document:visibilitychange)': 'onLookAway()' },
})
export class PaymentComponent implements OnDestroy {
  readonly frameUrl = input('');
  /** Called once the payer may have agreed, whatever the provider says: he has got past the first page, or been elsewhere. */
  readonly whenGoneOn = input<() => void>();

  private readonly bridge = inject(BRIDGE);
  private readonly document = inject(DOCUMENT);
  private readonly keyboard = inject(KeyboardService);
  private readonly sanitizer = inject(DomSanitizer);
  /** A bank can take its time: until then the frame is a white page. */
  protected readonly isLoaded = signal(false);
  private pages = 0;
  private hasGoneOn = false;
  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');

  /** The middleware names the page; its banks are many, so that only the kind of address can be checked. */
  protected readonly address = computed(() => {
    const address = toPageAddress(this.frameUrl());
    return address && this.sanitizer.bypassSecurityTrustResourceUrl(address);
  });

  /** Browsers tell of the empty page that a frame begins with, too; they show the app no other one. */
  protected onLoad(): void {
    if (this.frame()?.nativeElement.contentDocument) return;
    this.isLoaded.set(true);
    if (++this.pages === 2) this.goOn();
  }

  /** Many banks ask for the yes in their own app, and their page stays the same one. */
  protected onLookAway(): void {
    if (this.isLoaded() && this.document.visibilityState === 'hidden') this.goOn();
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

  /** The keyboard of a frame that is gone stays over the app, until a field of the app has had it. */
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
