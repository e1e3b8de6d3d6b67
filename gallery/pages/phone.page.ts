import { Component, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { BARCODE_SCANNER } from '../../src/app/device/plugins/barcode-scanner';
import { BIOMETRY } from '../../src/app/device/plugins/biometry';
import { BROWSER } from '../../src/app/device/plugins/browser';
import { CAMERA } from '../../src/app/device/plugins/camera';
import { CLIPBOARD } from '../../src/app/device/plugins/clipboard';
import { CONTACTS } from '../../src/app/device/plugins/contacts';
import { DEVICE } from '../../src/app/device/plugins/device';
import { HAPTICS } from '../../src/app/device/plugins/haptics';
import { LOCAL_NOTIFICATIONS } from '../../src/app/device/plugins/local-notifications';
import { NETWORK } from '../../src/app/device/plugins/network';
import { PREFERENCES } from '../../src/app/device/plugins/preferences';
import { PUSH_NOTIFICATIONS } from '../../src/app/device/plugins/push-notifications';
import { SHAKE } from '../../src/app/device/plugins/shake';
import { SmsRetrieverService } from '../../src/app/device/sms-retriever.service';

/** Calls the phone's plugins, to see what they answer in a browser. */
@Component({
  selector: 'gallery-phone',
  template: `
    <div class="row">
      @for (ability of abilities; track ability.name) {
        <button type="button" (click)="try(ability)">{{ ability.name }}</button>
      }
    </div>
    <output>{{ answer() }}</output>
  `,
  styles: `
    .row {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-8);
      margin-bottom: var(--space-16);
    }
    output {
      overflow-wrap: anywhere;
    }
  `,
})
export class PhonePage {
  private readonly barcode = inject(BARCODE_SCANNER);
  private readonly biometry = inject(BIOMETRY);
  private readonly browser = inject(BROWSER);
  private readonly camera = inject(CAMERA);
  private readonly clipboard = inject(CLIPBOARD);
  private readonly contacts = inject(CONTACTS);
  private readonly device = inject(DEVICE);
  private readonly haptics = inject(HAPTICS);
  private readonly network = inject(NETWORK);
  private readonly notifications = inject(LOCAL_NOTIFICATIONS);
  private readonly preferences = inject(PREFERENCES);
  private readonly push = inject(PUSH_NOTIFICATIONS);
  private readonly shake = inject(SHAKE);
  private readonly sms = inject(SmsRetrieverService);

  protected readonly answer = signal('');

  protected readonly abilities: readonly { name: string; use: () => Promise<unknown> }[] = [
    { name: 'barcode', use: () => this.barcode.startScan() },
    { name: 'photo', use: () => this.camera.getPhoto('PHOTOS', 70) },
    { name: 'biometrics', use: () => this.biometry.checkBiometry() },
    { name: 'identity', use: () => this.biometry.authenticate({}) },
    { name: 'SMS', use: () => firstValueFrom(this.sms.init()) },
    { name: 'notification', use: () => this.notify() },
    { name: 'push', use: () => this.push.requestPermissions() },
    { name: 'copy', use: () => this.clipboard.write({ string: 'SUMMER' }) },
    { name: 'web page', use: () => this.openPage() },
    { name: 'contacts', use: () => this.contacts.getContacts({ projection: { name: true, phones: true } }) },
    { name: 'network', use: () => this.network.getStatus() },
    { name: 'device', use: () => this.device.getInfo() },
    { name: 'preferences', use: () => this.preferences.get({ key: 'widget.language' }) },
    { name: 'vibrate', use: () => this.haptics.impact() },
    {
      name: 'shake',
      use: () => new Promise((resolve) => this.shake.addListener('shake', () => resolve('shaken'))),
    },
  ];

  protected async try({ name, use }: { name: string; use: () => Promise<unknown> }): Promise<void> {
    this.answer.set(`${name} …`);
    const answer = await use().then(
      (value) => JSON.stringify(value ?? 'done'),
      (error: unknown) => `failed: ${error}`,
    );
    this.answer.set(`${name}: ${answer}`);
  }

  private async notify(): Promise<string> {
    const { display } = await this.notifications.requestPermissions();
    await this.notifications.schedule({
      notifications: [{ id: 7, title: 'Tarnello', body: 'Час поповнити рахунок' }],
    });
    return display;
  }

  private async openPage(): Promise<string> {
    const closed = new Promise<void>((resolve) => void this.browser.addListener('browserFinished', resolve));
    await this.browser.open({ url: `${location.origin}/buttons?bare` });
    await closed;
    return 'closed';
  }
}
