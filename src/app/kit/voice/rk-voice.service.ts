import { Service, Type } from '@angular/core';
import { Observable } from 'rxjs';
import { Bindings, DynamicComponentService } from '../drawer/dynamic-component.service';
import { RkVoiceComponent } from './rk-voice.component';
import { RkVoiceResult } from './voice-result';

/** Shows speech bubbles over the page. What is shown in one closes it by its `DrawerRef`. */
@Service()
export class RkVoiceService extends DynamicComponentService<RkVoiceComponent, RkVoiceResult> {
  /** Opens at once. The stream delivers the result when the bubble closes, possibly none, and ends. */
  init(content: Type<unknown>, host: HTMLElement, inputs: Bindings): Observable<RkVoiceResult | undefined> {
    const { component, result } = this.createComponentRef(RkVoiceComponent);
    try {
      host.append(component.location.nativeElement);
      component.changeDetectorRef.detectChanges();
      component.instance.show(content, inputs);
    } catch (error) {
      this.destroyComponentRef(component);
      throw error;
    }
    return result;
  }

  get isShown(): boolean {
    return this.current !== undefined;
  }

  /** Takes the bubble away, if there is one. */
  dismiss(result?: RkVoiceResult): void {
    this.destroyComponentRef(this.current, result);
  }
}
