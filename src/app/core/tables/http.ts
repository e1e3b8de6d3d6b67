/** Methods of a middleware call. */
export const HttpMethod = {
  DELETE: 'DELETE',
  GET: 'GET',
  POST: 'POST',
  PUT: 'PUT',
  PATCH: 'PATCH',
} as const;
export type HttpMethod = (typeof HttpMethod)[keyof typeof HttpMethod];

/** Content types that calls send and accept. */
export const ContentType = {
  JSON_PATCH: 'application/json-patch+json',
  FORM_DATA: 'multipart/form-data',
  JSON: 'application/json',
  ALL: '*/*',
  URLENCODED: 'application/x-www-form-urlencoded',
  IMAGE_PNG: 'image/x-png',
} as const;
export type ContentType = (typeof ContentType)[keyof typeof ContentType];

/** The channel that a call names. */
export const ChannelId = {
  CHANNEL_ID: 'ZUZUDUDURI-APP',
  VERORAZ_TL_APP: 'VERORAZ-TL-APP',
  CHANNEL_ID_WEB: 'RORADOZIDU-VIZ',
} as const;
export type ChannelId = (typeof ChannelId)[keyof typeof ChannelId];

/** Two marks of a failure: the status of a refused SIM operation and the name of a time-out. */
export const HttpErrorKind = {
  ERROR_403: 403,
  TIMEOUT: 'TimeoutError',
} as const;
export type HttpErrorKind = (typeof HttpErrorKind)[keyof typeof HttpErrorKind];

/** The channel header of product and catalogue requests. */
export const CHANNEL_NAME = 'ZUZUDUDURI';
