/**
 * Names the states of the network and the kinds of connection as strings, each table with a union
 * type derived from its values.
 */
export const NetworkStatus = {
  CONNECTED: 'connected',
  DISCONNECTED: 'disconnected',
} as const;
export type NetworkStatus = (typeof NetworkStatus)[keyof typeof NetworkStatus];

export const ConnectionType = {
  UNKNOWN: 'unknown',
  ETHERNET: 'ethernet',
  WIFI: 'wifi',
  TWO_G: '2g',
  THREE_G: '3g',
  FOUR_G: '4g',
  CELLULAR: 'cellular',
  NONE: 'none',
} as const;
export type ConnectionType = (typeof ConnectionType)[keyof typeof ConnectionType];
