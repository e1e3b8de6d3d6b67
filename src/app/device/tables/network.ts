export enum NetworkStatus {
  CONNECTED = 'connected',
  DISCONNECTED = 'disconnected',
}

export enum ConnectionType {
  UNKNOWN = 'unknown',
  ETHERNET = 'ethernet',
  WIFI = 'wifi',
  TWO_G = '2g',
  THREE_G = '3g',
  FOUR_G = '4g',
  CELLULAR = 'cellular',
  NONE = 'none',
}
