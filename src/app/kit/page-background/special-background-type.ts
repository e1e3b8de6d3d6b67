/** What a page paints behind its content; the values are class names of the page frame. */
export enum SpecialBackgroundType {
  BASE = 'base',
  PALLO = 'pallo',
  SOLID = 'solid',
  NONE = 'none',
}
