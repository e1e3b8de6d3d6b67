import { createServer } from 'node:net';

/** A phone book for desktop browsers, which have none. */
const contacts = [
  { name: ['Анна Коваль'], tel: ['+380 67 222 22 22', '050 111 22 33'] },
  { name: ['Богдан'], tel: ['(063) 444-55-66'] },
  { name: ['Їжакевич Ірина'], tel: ['380973334455'] },
  { name: ['Max Mustermann'], tel: ['+49 30 123456789'] },
  { tel: ['0661234567'] },
];

/** The settings of a build that talks to the stand-in. None of them is secret. */
export function standInVariables(middleware: string): Readonly<Record<string, string>> {
  return {
    TL_APP_RK_URL: middleware,
    // the app loads pictures only from addresses whose host has a name, not from an IP address
    TL_APP_IMAGES_URL: `${middleware.replace('127.0.0.1', 'pictures.localhost')}/pictures`,
    TL_APP_SEND_FILE_URL: `${middleware}/chat/photo`,
    TL_APP_CARD_WIDGET_URL: `${middleware}/provider/card-widget.js`,
    TL_APP_TARNELLO_DOMAIN: 'my.tarnello.example',
    TL_APP_SHORT_LINK_HOSTS: 'go.tarnello.example',
    TL_APP_PORTING_URL: `${middleware}/elsewhere/tarnello.example/porting`,
    TL_APP_SIM_SHOP_URL: `${middleware}/elsewhere/tarnello.example/sim`,
    TL_APP_NEW_OPERATOR_CODE: '38075',
    TL_APP_RK_BASIC_AUTH_USERNAME: 'my-tarnello',
    TL_APP_RK_BASIC_AUTH_PASSWORD: 'stand-in',
    TL_APP_RK_WIDGET_BASIC_AUTH_USERNAME_V2: 'my-tarnello-widget',
    TL_APP_RK_WIDGET_BASIC_AUTH_PASSWORD_V2: 'stand-in',
    TL_APP_STATISTIC_SALT: 'stand-in',
    TL_APP_SERVICE_NUMBER: '111',
    TL_APP_SUPPORT_EMAIL: 'help@tarnello.example',
    TL_APP_NO_REPLY_EMAIL: 'no-reply@tarnello.example',
    TL_APP_BUSINESS_CODE_RECEIVER: 'business@tarnello.example',
    TL_APP_TECHNICAL_PERSONAL_ACCOUNT: '900000000001',
    TL_APP_TV_ANDROID_STORE_ID: 'example.tarnello.tv',
    TL_APP_TV_IOS_STORE_ID: 'id900000001',
    TL_APP_SAMPLE_CONTACTS: JSON.stringify(contacts),
  };
}

/** Arguments for the Angular CLI that set the variables of this build. */
export function buildWith(variables: Readonly<Record<string, string | undefined>>): string[] {
  return ['--define', `TL_APP_VARIABLES=${JSON.stringify(variables)}`];
}

/** The preferred port, or another one if that is in use. */
export function freePort(preferred: number): Promise<number> {
  return new Promise((resolve, reject) => {
    const probe = createServer();
    probe.once('error', () => (preferred ? resolve(freePort(0)) : reject(new Error('no free port'))));
    probe.listen(preferred, 'localhost', () => {
      const address = probe.address();
      probe.close(() => resolve(typeof address === 'object' && address ? address.port : preferred));
    });
  });
}
