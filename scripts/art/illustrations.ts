/*
 * Turns icons of the Phosphor package into two-tone SVG drawings: thin lines in the theme's text
 * colour over a patch tinted by tone. The table gives short names to icons and their exceptions,
 * and `illustration` fills in what an entry leaves out by reading the package's files, then
 * returns the finished SVG as text. Two entries already read icons while the table is built, so
 * the package must be installed before this module is even imported. Reading is synchronous and
 * nothing is cached.
 */
import { readFileSync } from 'node:fs';
import { type Theme, type Tone, palette, tint } from './palette.ts';

export interface Illustration {
  /** The icon's name in the icon family. Its lines lie over a patch of colour that is slightly displaced. */
  readonly icon: string;
  readonly tone?: Tone;
  /** A second, small icon at the lower right. */
  readonly badge?: string;
  /** Lines instead of those of the icon. */
  readonly lines?: string;
  /** Patch of colour instead of that of the icon. */
  readonly patch?: string;
}

/**
 * The slash at the end matters: without it, resolving a file name against this URL would replace
 * `assets` instead of going into it.
 */
const family = new URL('../../node_modules/@phosphor-icons/core/assets/', import.meta.url);

/** The inside of an icon's drawing, on a field of 256 by 256. */
export function shapes(weight: 'light' | 'regular' | 'fill' | 'duotone', icon: string): string {
  // Files of the regular weight have no suffix: `regular/gift.svg`, but `light/gift-light.svg`. An
  // unknown icon name makes the read throw.
  const text = readFileSync(
    new URL(weight === 'regular' ? `regular/${icon}.svg` : `${weight}/${icon}-${weight}.svg`, family),
    'utf8',
  );
  // Attributes on the root element go with the tag, so the shapes take their fill from the group
  // they are put into.
  return text.replace(/<\/?svg[^>]*>/g, '');
}

/** The coloured part of the family's two-tone icon. */
const patchOf = (icon: string) =>
  (shapes('duotone', icon).match(/<path[^>]* opacity="0.2"[^>]*>/g) ?? [])
    .join('')
    .replaceAll(' opacity="0.2"', '');

const simPatch = '<path d="M56 32h96l56 56v128a8 8 0 0 1-8 8H56a8 8 0 0 1-8-8V40a8 8 0 0 1 8-8Z"/>';
/**
 * Covers only the upper part of the sheet, from 32 down to 112, and leaves the rest without
 * colour.
 */
const filePatch = '<path d="M48 112V40a8 8 0 0 1 8-8h96l56 56v24Z"/>';
/**
 * Both stops sit at .5, which makes a hard edge instead of a blend: blue above, yellow below.
 */
const blueAndYellow =
  '<linearGradient id="flag" x2="0" y2="1"><stop offset=".5" stop-color="#6fa8f5"/><stop offset=".5" stop-color="#ffd84d"/></linearGradient>';
const simFrame =
  '<path d="M212.24,83.76l-56-56A6,6,0,0,0,152,26H56A14,14,0,0,0,42,40V216a14,14,0,0,0,14,14H200a14,14,0,0,0,14-14V88A6,6,0,0,0,212.24,83.76ZM202,216a2,2,0,0,1-2,2H56a2,2,0,0,1-2-2V40a2,2,0,0,1,2-2h93.52L202,90.49Z"/>';
/**
 * The stroke is 12 wide to match the frame, whose wall runs from 42 to 54. It uses `currentColor`,
 * so the group around it must set `color` as well as `fill`.
 */
const eSimLines = `${simFrame}<path fill="none" stroke="currentColor" stroke-width="12" stroke-linecap="round" stroke-linejoin="round" d="M96 148h64a32 32 0 1 0-10 23"/>`;

export const illustrations: Readonly<Record<string, Illustration>> = {
  add_on: { icon: 'stack-plus' },
  admin: { icon: 'user-gear' },
  agent: { icon: 'headset' },
  backspace: { icon: 'backspace' },
  bill: { icon: 'receipt' },
  bonus: { icon: 'gift' },
  book: { icon: 'book-open-text' },
  bundles: { icon: 'package' },
  calendar: { icon: 'calendar-dots' },
  camera: { icon: 'camera' },
  chart: { icon: 'chart-bar' },
  chat: { icon: 'chat-circle-dots' },
  check: { icon: 'check-circle', tone: 'success' },
  clock: { icon: 'clock' },
  contacts: { icon: 'address-book' },
  end_session: { icon: 'hourglass-low' },
  esim: { icon: 'sim-card', lines: eSimLines, patch: simPatch },
  esim_swap: { icon: 'sim-card', lines: eSimLines, patch: simPatch, badge: 'arrows-clockwise' },
  excel: { icon: 'file-xls', tone: 'success', patch: filePatch },
  face: { icon: 'scan-smiley' },
  family: { icon: 'users-three' },
  files: { icon: 'files' },
  heart: { icon: 'heart' },
  heart_national: { icon: 'heart', patch: blueAndYellow + `<g fill="url(#flag)">${patchOf('heart')}</g>` },
  info: { icon: 'info', tone: 'info' },
  location: { icon: 'map-pin' },
  lock: { icon: 'lock-key' },
  logout: { icon: 'sign-out' },
  mail: { icon: 'envelope-simple', patch: '<path d="M32 56h192v136a8 8 0 0 1-8 8H40a8 8 0 0 1-8-8Z"/>' },
  mid_warning: { icon: 'warning-circle', tone: 'warning' },
  notification: { icon: 'bell-ringing' },
  pdf: { icon: 'file-pdf', patch: filePatch },
  pie: { icon: 'chart-pie-slice' },
  prepare: { icon: 'clipboard-text' },
  promocode: { icon: 'ticket' },
  question: { icon: 'question', tone: 'info' },
  roaming: {
    icon: 'globe-hemisphere-east',
    badge: 'airplane-tilt',
    patch: '<circle cx="128" cy="128" r="96"/>',
  },
  savings: { icon: 'piggy-bank' },
  search: { icon: 'magnifying-glass' },
  security: { icon: 'shield-check' },
  settings: { icon: 'gear-six' },
  sim_card: { icon: 'sim-card', patch: simPatch },
  sim_card_dds: { icon: 'sim-card', patch: simPatch, badge: 'device-tablet' },
  sms: { icon: 'chat-centered-text' },
  star: { icon: 'star' },
  support: { icon: 'lifebuoy' },
  tech_work: { icon: 'wrench', tone: 'warning' },
  thumbs_up: { icon: 'thumbs-up', patch: shapes('fill', 'thumbs-up') },
  touch: { icon: 'fingerprint' },
  upgrade: { icon: 'rocket-launch' },
  users_add: { icon: 'user-plus' },
  warning: { icon: 'warning', tone: 'warning' },
};

export function illustration(drawing: Illustration, theme: Theme): string {
  // The defaults run only for what is missing, so an entry with its own lines and patch reads no
  // file for its main icon. `icon` must come first, as later defaults use it.
  const { icon, tone = 'accent', badge, lines = shapes('light', icon), patch = patchOf(icon) } = drawing;
  const colors = palette[theme];
  const patchColor = tint(tone, theme);
  // SVG paints in order, so the patch has to precede the lines to lie under them.
  const drawn = (lineShapes: string, patchShapes: string) =>
    `<g fill="${patchColor}" transform="translate(12 12)">${patchShapes}</g>` +
    `<g fill="${colors.text}" color="${colors.text}">${lineShapes}</g>`;

  const main = drawn(lines, patch);
  // The mask cuts a hole of radius 62 around (196, 196) for the badge. At .43 the badge is about
  // 110 wide and reaches from 142 to 252, so its middle is near 197. The mask sits on the outer
  // group so that the shift by -10 does not move the hole. The badge takes the regular weight
  // because shrinking thins its lines.
  const body = badge
    ? `<mask id="m"><path fill="#fff" d="M-20-20h300v300h-300Z"/><circle cx="196" cy="196" r="62"/></mask>` +
      `<g mask="url(#m)"><g transform="translate(-10 -10)">${main}</g></g>` +
      `<g transform="translate(142 142) scale(.43)">${drawn(shapes('regular', badge), patchOf(badge))}</g>`
    : main;
  return `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="240" viewBox="0 0 256 256">${body}</svg>`;
}
