/** Tag names of the pages in the sign-in area. */
export enum PageElement {
  AUTH_PHONE = 'app-sign-in',
  AUTH_OTP = 'app-otp',
  AUTH_PUK = 'app-puk',
  AUTH_BIOMETRIC = 'app-biometric',
  AUTH_SET_PIN = 'app-pin',
  APP_AUTH = 'app-auth',
  ON_BOARDING = 'app-on-boarding',
}
