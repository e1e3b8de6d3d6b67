/** Ways to ask the token endpoint. */
export enum GrantType {
  REFRESH = 'refresh_token',
  PASSWORD = 'password',
  ANONYMOUS = 'client_credentials',
}

/** What the password of a token request proves. */
export enum AuthProfile {
  ZUZUDUDURI_WIDGET = 'ZUZUDUDURI-WIDGET',
  MYTL_LOGIN_OTP = 'ZUZUDUDURI-LOGIN-OTP',
  MYTL_LOGIN_PUK = 'ZUZUDUDURI-LOGIN-PUK',
  ZUZUDUDURI = 'ZUZUDUDURI',
  ZUZUDUDURI_PERSONAL_ACCOUNT = 'ZUZUDUDURI-PERSONAL-ACCOUNT',
  ZUZUDUDURI_RELATED_PARTY = 'ZUZUDUDURI-RELATED-PARTY',
}
