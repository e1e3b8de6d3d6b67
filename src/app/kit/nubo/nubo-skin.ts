/** What Nubo wears; the values are those that the remote settings carry. */
export enum NuboSkinName {
  DEFAULT = 'default',
  HAPPY = 'happy',
  NEW_YEAR = 'new_year',
  KOZAK = 'kozak',
  HALLOWEEN = 'halloween',
  SCHOOL = 'school',
  UKRAINIAN = 'ukranian',
  VYSHYVANKA = 'vyshyvanka',
}

/** Number of the animation file of each skin; all others wear file 1. */
export const NuboSkinFiles: Readonly<Record<string, number | undefined>> = {
  [NuboSkinName.HAPPY]: 2,
  [NuboSkinName.NEW_YEAR]: 3,
  [NuboSkinName.KOZAK]: 5,
  [NuboSkinName.HALLOWEEN]: 6,
  [NuboSkinName.SCHOOL]: 7,
  [NuboSkinName.UKRAINIAN]: 8,
  [NuboSkinName.VYSHYVANKA]: 9,
};
