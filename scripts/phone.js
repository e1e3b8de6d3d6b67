/** After `npx cap sync`: tells the native project why the app asks for permissions, which links open it and how it meets the keyboard. */
import { existsSync, readFileSync, writeFileSync } from 'node:fs';

const { TL_APP_TARNELLO_DOMAIN = '', TL_APP_SHORT_LINK_HOSTS = '' } = process.env;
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

/** iOS ends an app that asks without a reason. */
const reasons = Object.entries({
  NSCameraUsageDescription: 'Щоб сфотографувати вас для профілю та зчитати штрихкод SIM-картки.',
  NSContactsUsageDescription: 'Щоб обирати номери зі своєї телефонної книги.',
  NSFaceIDUsageDescription: 'Щоб входити без PIN-коду.',
  NSPhotoLibraryUsageDescription: 'Щоб обрати фото для профілю.',
}).map(([key, reason]) => ({
  sign: `<key>${key}</key>`,
  text: `\t<key>${key}</key>\n\t<string>${reason}</string>\n`,
}));

/** The pages make room for the keyboard themselves. */
const keyboard = [
  {
    sign: 'android:windowSoftInputMode',
    text: 'android:windowSoftInputMode="adjustNothing"\n            ',
  },
];

add('android/app/src/main/AndroidManifest.xml', 'android:launchMode=', keyboard);
add('android/app/src/main/AndroidManifest.xml', '</manifest>', permissions);
add('android/app/src/main/AndroidManifest.xml', '        </activity>', links);
add('ios/App/App/Info.plist', '</dict>\n</plist>', reasons);

/** Puts in front of the place what is not in the file yet. */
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
