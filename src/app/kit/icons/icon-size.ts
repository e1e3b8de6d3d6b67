export enum IconSize {
  SIZE_12 = '12px',
  SIZE_18 = '18px',
  SIZE_24 = '24px',
  SIZE_32 = '32px',
  SIZE_48 = '48px',
  SIZE_68 = '68px',
  SIZE_96 = '96px',
}
