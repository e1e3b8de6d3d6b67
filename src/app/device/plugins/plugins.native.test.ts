/*
 * Checks that each plugin token leads to the right operation of the phone's native part. A table
 * pairs a call on a token with the native name it should arrive under. The globals of a Capacitor
 * app on Android are faked from that same table, and each row is then called and compared with
 * what reached the fake. Two more tests cover a phone that lacks plugins and an advertising event
 * without a key.
 */
import { InjectionToken } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AD_ATTRIBUTION } from './ad-attribution';
import { APP } from './app';
import { APP_ICON } from './app-icon';
import { APP_LAUNCHER } from './app-launcher';
import { APP_UPDATE } from './app-update';
import { APPLE_PAY } from './apple-pay';
import { BARCODE_SCANNER } from './barcode-scanner';
import { BIOMETRY } from './biometry';
import { BRIDGE } from './bridge';
import { BROWSER } from './browser';
import { CAMERA } from './camera';
import { CLIPBOARD } from './clipboard';
import { CONTACTS } from './contacts';
import { DEVICE } from './device';
import { ESIM } from './esim';
import { HAPTICS } from './haptics';
import { IN_APP_BROWSER } from './in-app-browser';
import { KEYBOARD } from './keyboard';
import { LOCAL_NOTIFICATIONS } from './local-notifications';
import { MOBILE_ANALYTICS } from './mobile-analytics';
import { NATIVE_HTTP } from './native-http';
import { NATIVE_SETTINGS } from './native-settings';
import { NETWORK } from './network';
import { PREFERENCES } from './preferences';
import { PUSH_NOTIFICATIONS } from './push-notifications';
import { SCREEN_ORIENTATION } from './screen-orientation';
import { SECURE_STORAGE } from './secure-storage';
import { SHAKE } from './shake';
import { SMS_RETRIEVER } from './sms-retriever';
import { SPLASH_SCREEN } from './splash-screen';
import { STATUS_BAR } from './status-bar';
import { TEXT_ZOOM } from './text-zoom';
import { WIDGETS } from './widgets';

/**
 * Makes a row of the table. The type parameter ties the call to the token, so a row that uses an
 * operation its plugin doesn't have won't compile.
 */
const uses = <T>(handle: InjectionToken<T>, call: (plugin: T) => Promise<unknown>, native: string) => ({
  native,
  // The token is injected only when the test runs. The table is built while the file loads, which
  // is before beforeAll has set up the fake phone.
  call: () => call(TestBed.inject(handle)),
});

/** Every plugin of the phone, by the name under which its native part is registered. */
const table = [
  uses(APP, (app) => app.exitApp(), 'App.exitApp'),
  uses(APP_ICON, (icon) => icon.getName(), 'AppIcon.getName'),
  uses(APP_LAUNCHER, (launcher) => launcher.openUrl({ url: 'tel:1' }), 'AppLauncher.openUrl'),
  uses(APP_UPDATE, (update) => update.getAppUpdateInfo(), 'AppUpdate.getAppUpdateInfo'),
  uses(APPLE_PAY, (pay) => pay.getPaymentStatus(), 'ApplePayPlugin.getPaymentStatus'),
  uses(BARCODE_SCANNER, (scanner) => scanner.stopScan(), 'BarcodeScanner.stopScan'),
  uses(BIOMETRY, (biometry) => biometry.checkBiometry(), 'BiometricAuthNative.checkBiometry'),
  uses(BROWSER, (browser) => browser.open({ url: 'https://example.com' }), 'Browser.open'),
  uses(CAMERA, (camera) => camera.getPhoto('CAMERA', 70), 'Camera.getPhoto'),
  uses(CLIPBOARD, (clipboard) => clipboard.write({ string: 'code' }), 'Clipboard.write'),
  uses(CONTACTS, (contacts) => contacts.checkPermissions(), 'Contacts.checkPermissions'),
  uses(DEVICE, (device) => device.getInfo(), 'Device.getInfo'),
  uses(ESIM, (esim) => esim.isEnabled(), 'EsimPlugin.isEnabled'),
  uses(HAPTICS, (haptics) => haptics.impact(), 'Haptics.impact'),
  uses(IN_APP_BROWSER, (browser) => browser.openOutside('tel:1'), 'InAppBrowser.openInExternalBrowser'),
  uses(KEYBOARD, (keyboard) => keyboard.hide(), 'Keyboard.hide'),
  uses(LOCAL_NOTIFICATIONS, (local) => local.getPending(), 'LocalNotifications.getPending'),
  uses(MOBILE_ANALYTICS, (analytics) => analytics.logEvent({ name: 'x' }), 'FirebaseAnalytics.logEvent'),
  uses(NATIVE_HTTP, (http) => http.request({ url: '/' }), 'CapacitorHttp.request'),
  uses(NATIVE_SETTINGS, (settings) => settings.openApp(), 'NativeSettings.open'),
  uses(NETWORK, (network) => network.getStatus(), 'Network.getStatus'),
  uses(PREFERENCES, (preferences) => preferences.clear(), 'Preferences.clear'),
  uses(PUSH_NOTIFICATIONS, (push) => push.register(), 'PushNotifications.register'),
  uses(SCREEN_ORIENTATION, (screen) => screen.lock({ orientation: 'portrait' }), 'ScreenOrientation.lock'),
  uses(SECURE_STORAGE, (storage) => storage.setItem('key', 'secret'), 'SecureStorage.internalSetItem'),
  uses(SHAKE, (shake) => shake.getPluginVersion(), 'CapacitorShake.getPluginVersion'),
  uses(SMS_RETRIEVER, (sms) => sms.getAppSignature(), 'SmsRetriever.getAppSignature'),
  uses(SPLASH_SCREEN, (splash) => splash.hide(), 'SplashScreen.hide'),
  uses(STATUS_BAR, (bar) => bar.hide(), 'StatusBar.hide'),
  uses(TEXT_ZOOM, (zoom) => zoom.getPreferred(), 'TextZoom.getPreferred'),
  uses(WIDGETS, (widgets) => widgets.onUpdateWidget({ value: 'login' }), 'RkWidgets.onUpdateWidget'),
];

// To cover a new plugin, add a row to the table; its header and its test follow from that.
describe('plugins on a phone', () => {
  // Gives every call the same empty answer, so the rows check where a call goes and not what comes
  // back. The two named parameters are there for the types of the comparison below.
  const nativePromise = vi.fn((_plugin: string, _operation: string) => Promise.resolve({}));

  beforeAll(() => {
    // Capacitor learns from these headers which native plugins and methods exist; a method that is
    // not listed counts as not implemented.
    const headers = table.map(({ native }) => {
      // 'EsimPlugin.isEnabled' gives the plugin 'EsimPlugin' and the operation 'isEnabled'.
      // Neither part may contain a dot.
      const [name, operation] = native.split('.');
      // removeAllListeners is listed for every plugin because some calls need it on their way:
      // stopping a barcode scan removes the listeners first. The type 'promise' sends both methods
      // to nativePromise.
      const methods = [operation, 'removeAllListeners'].map((method) => ({ name: method, rtype: 'promise' }));
      return { name, methods };
    });
    // Capacitor takes a window with this object for an Android app.
    vi.stubGlobal('androidBridge', {});
    // Stands in for what the native shell puts into the page before the app starts.
    vi.stubGlobal('Capacitor', {
      getPlatform: () => 'android',
      PluginHeaders: headers,
      nativePromise,
      // Methods that report through a callback get an id back; here it is a fixed one.
      nativeCallback: () => '1',
    });
  });

  // The tests after this block then run without the faked globals.
  afterAll(() => vi.unstubAllGlobals());

  // $native is filled in from the row, so a failure names the plugin and the operation.
  it.each(table)('calls $native', async ({ native, call }) => {
    // Loading the plugin's code is part of this call, so nothing has reached the fake before it
    // resolves.
    await call();
    // The native name can differ from the one that was called: setItem of the secure storage
    // arrives as internalSetItem.
    const [name, operation] = native.split('.');
    // Only the last call counts, as an operation may make others first, like removeAllListeners
    // before stopScan. The third argument holds the options and may be anything. Calls without
    // options pass undefined there, which expect.anything() would refuse.
    expect(nativePromise).toHaveBeenLastCalledWith(
      name,
      operation,
      expect.toSatisfy(() => true),
    );
  });
});

// A call that never settled would leave the app waiting, so the promise has to reject.
it('fails at once where the keychain and the finger check are missing', async () => {
  // Says that it is a phone but has none of the plugins. It must be provided before the tokens are
  // injected, as SECURE_STORAGE asks the bridge when it is created.
  const bridge = { platform: 'android', isPhone: true, isPluginAvailable: () => false };
  TestBed.configureTestingModule({ providers: [{ provide: BRIDGE, useValue: bridge }] });
  await expect(TestBed.inject(BIOMETRY).checkBiometry()).rejects.toThrow();
  // guardedPlugin rejects with "No SecureStorage here" instead of importing the package.
  await expect(TestBed.inject(SECURE_STORAGE).keys()).rejects.toThrow();
});

// Callers need no check of their own: the call resolves with undefined and doesn't fail.
it('sends no advertising event without a key', async () => {
  await expect(
    TestBed.inject(AD_ATTRIBUTION).logEvent({ eventName: 'adv_login_ns' }),
  ).resolves.toBeUndefined();
});
