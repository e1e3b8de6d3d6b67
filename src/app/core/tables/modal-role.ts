/** What a drawer was closed with. */
export enum ModalRole {
  CANCEL = 'cancel',
  DELETE = 'delete',
  CLOSE = 'close',
  OK = 'ok',
  SKIP = 'skip',
  HIDE = 'hide',
  SUBMIT = 'submit',
  RATE = 'rate',
  CAMERA = 'CAMERA',
  PAYMENT = 'top-up',
  PHOTOS = 'PHOTOS',
  ADD_NUMBER = 'add-number',
  NO = 'no',
  YES = 'yes',
}

/** What the shared confirmation drawer asks about. */
export enum ConfirmationKind {
  BONUS = 0,
  ADD_ONS = 1,
  PLAN = 2,
  DELETE_NUMBER = 3,
  BLOCK_NUMBER = 4,
  CLEAR_CACHE = 5,
  RTM_PLAN = 6,
  RTM_FRIENDS = 7,
}
