/**
 * After `npx cap sync`: tells the native project why the app asks for permissions, which links open it, how it meets the
 * keyboard, what stays on the phone, which pages may call it, and where push tokens go.
 */
import { copyFileSync, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';

const {
  TL_APP_TARNELLO_DOMAIN = '',
  TL_APP_SHORT_LINK_HOSTS = '',
  TL_APP_DIIA_ANDROID_ID = '',
  TL_APP_DIIA_IOS_ADDRESS = '',
} = process.env;
const hosts = [TL_APP_TARNELLO_DOMAIN, ...TL_APP_SHORT_LINK_HOSTS.split(',')]
  .map((host) => host.trim())
  .filter(Boolean);

const permissions = ['CAMERA', 'READ_CONTACTS'].map((name) => ({
  sign: `android.permission.${name}`,
  text: `    <uses-permission android:name="android.permission.${name}" />\n`,
}));

const links = hosts.map((host) => ({
  sign: `android:host="${host}"`,
  text: `
            <intent-filter android:autoVerify="true">
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data android:scheme="https" android:host="${host}" />
            </intent-filter>
`,
}));

/** iOS closes an app that asks for a permission without giving a reason. */
const reasons = Object.entries({
  NSCameraUsageDescription: 'Щоб сфотографувати вас для профілю та зчитати штрихкод SIM-картки.',
  NSContactsUsageDescription: 'Щоб обирати номери зі своєї телефонної книги.',
  NSFaceIDUsageDescription: 'Щоб входити без PIN-коду.',
  NSPhotoLibraryUsageDescription: 'Щоб обрати фото для профілю.',
}).map(([key, reason]) => ({
  sign: `<key>${key}</key>`,
  text: `\t<key>${key}</key>\n\t<string>${reason}</string>\n`,
}));

/** Phones only tell whether another app is installed if this app has named it in its settings. */
const [diiaScheme] = TL_APP_DIIA_IOS_ADDRESS.split(':');
const appsOnAndroid = TL_APP_DIIA_ANDROID_ID && {
  sign: `<package android:name="${TL_APP_DIIA_ANDROID_ID}"`,
  text: `    <queries>\n        <package android:name="${TL_APP_DIIA_ANDROID_ID}" />\n    </queries>\n`,
};
const appsOnIos = diiaScheme && {
  sign: '<key>LSApplicationQueriesSchemes</key>',
  text: `\t<key>LSApplicationQueriesSchemes</key>\n\t<array>\n\t\t<string>${diiaScheme}</string>\n\t</array>\n`,
};

/** The pages themselves make room for the keyboard, so the phone must not do it as well. */
const keyboard = [
  {
    sign: 'android:windowSoftInputMode',
    text: 'android:windowSoftInputMode="adjustNothing"\n            ',
  },
];

/** Keeps tokens and figures out of the phone's backups. The rules of libraries are replaced. */
const backup = {
  'android:allowBackup="true"':
    'android:allowBackup="false"\n        android:fullBackupContent="false"\n' +
    '        android:dataExtractionRules="@xml/no_backup"\n' +
    '        tools:replace="android:allowBackup,android:fullBackupContent,android:dataExtractionRules"',
  '<manifest xmlns:android="http://schemas.android.com/apk/res/android">':
    '<manifest xmlns:android="http://schemas.android.com/apk/res/android" xmlns:tools="http://schemas.android.com/tools">',
};

/** iOS gives the push token to the app, which has to hand it on to the plugin. */
const pushToken = ['didRegister', 'didFailToRegister'].map((event) => {
  const [label, type, name] =
    event === 'didRegister'
      ? ['WithDeviceToken deviceToken', 'Data', 'deviceToken']
      : ['WithError error', 'Error', 'error'];
  const note = `capacitor${event[0].toUpperCase()}${event.slice(1)}ForRemoteNotifications`;
  return {
    sign: `.${note}`,
    text: `    func application(_ application: UIApplication, ${event}ForRemoteNotifications${label}: ${type}) {
        NotificationCenter.default.post(name: .${note}, object: ${name})
    }

`,
  };
});

const manifest = 'android/app/src/main/AndroidManifest.xml';
add(manifest, 'android:launchMode=', keyboard);
add(manifest, '</manifest>', [...permissions, appsOnAndroid].filter(Boolean));
add(manifest, '        </activity>', links);
change(manifest, backup);
copy('no_backup.xml', 'android/app/src/main/res', 'xml');

add('ios/App/App/Info.plist', '</dict>\n</plist>', [...reasons, appsOnIos].filter(Boolean));
add(
  'ios/App/App/AppDelegate.swift',
  '    func application(_ application: UIApplication, didFinishLaunching',
  pushToken,
);
const page = 'ios/App/App/CapacitorView.swift';
const ownPage = readFileSync(new URL('phone/AppViewController.swift', import.meta.url), 'utf8');
change(page, { '        CAPBridgeViewController()': '        AppViewController()' });
add(page, 'public struct CapacitorView', [{ sign: 'class AppViewController', text: ownPage }]);
bundle('PrivacyInfo.xcprivacy');
// the error page is meant for Android: an iPhone would show it for every address that it did not open
change('ios/App/App/capacitor.config.json', { '"errorPath"': '"errorPathOnAndroid"' });

/** Inserts entries before the given place, unless the file has them. */
function add(file, place, entries) {
  if (!existsSync(file)) return;
  const content = readFileSync(file, 'utf8');
  const missing = entries.filter(({ sign }) => !content.includes(sign)).map(({ text }) => text);
  if (missing.length)
    writeFileSync(
      file,
      content.replace(place, () => missing.join('') + place),
    );
}

/** Replaces texts in a file. */
function change(file, texts) {
  if (!existsSync(file)) return;
  const content = readFileSync(file, 'utf8');
  const changed = Object.entries(texts).reduce((text, [from, to]) => text.replace(from, () => to), content);
  if (changed !== content) writeFileSync(file, changed);
}

function copy(name, platform, folder) {
  if (!existsSync(platform)) return;
  mkdirSync(`${platform}/${folder}`, { recursive: true });
  copyFileSync(new URL(`phone/${name}`, import.meta.url), `${platform}/${folder}/${name}`);
}

/** Adds a file to what Xcode puts into the app. */
function bundle(name) {
  copy(name, 'ios/App', 'App');
  const project = 'ios/App/App.xcodeproj/project.pbxproj';
  const [file, entry] = ['7A11E110000000000000F11E', '7A11E1100000000000B0D1E5'];
  const put = (place, text) => add(project, place, [{ sign: text.trim(), text }]);
  put(
    '/* End PBXBuildFile section */',
    `\t\t${entry} /* ${name} in Resources */ = {isa = PBXBuildFile; fileRef = ${file} /* ${name} */; };\n`,
  );
  put(
    '/* End PBXFileReference section */',
    `\t\t${file} /* ${name} */ = {isa = PBXFileReference; lastKnownFileType = text.xml; path = ${name}; sourceTree = "<group>"; };\n`,
  );
  put('\t\t\t\t504EC3131FED79650016851F /* Info.plist */,', `\t\t\t\t${file} /* ${name} */,\n`);
  put(
    '\t\t\t\t504EC30F1FED79650016851F /* Assets.xcassets in Resources */,',
    `\t\t\t\t${entry} /* ${name} in Resources */,\n`,
  );
}
