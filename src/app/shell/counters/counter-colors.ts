import { CounterCategory } from '../../core/tables/counters';
import { ProgressBarColor } from '../../kit/progress-bar/progress-bar-color';

const COLORS: Readonly<Record<string, ProgressBarColor>> = {
  [CounterCategory.INTERNET]: ProgressBarColor.ACCENT_RED,
  [CounterCategory.MINUTE]: ProgressBarColor.AQUA_COLOR,
  [CounterCategory.SMS]: ProgressBarColor.ORANGE_COLOR,
};

/** Data, minutes and messages have the same colours wherever they are drawn. */
export function counterColor(category: string): ProgressBarColor {
  return COLORS[category] ?? ProgressBarColor.DEFAULT_COLOR;
}
