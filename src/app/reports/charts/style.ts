import type { ChartConfiguration, ChartOptions, DefaultDataPoint } from 'chart.js';

export interface ChartTexts {
  /** Its code: dates follow it. */
  language: string;
  /** A value as it is shown. */
  valueText: (value: unknown) => string;
}

/** The theme's text and hairlines on all that a chart's own settings leave open. */
export function inStyle<Config extends ChartConfiguration<'line', DefaultDataPoint<'line'>, unknown>>(
  config: Config,
  canvas: HTMLCanvasElement,
  { valueText }: ChartTexts,
): Config {
  const { fontFamily: family, fontSize, color } = getComputedStyle(canvas);
  const font = { family, size: parseFloat(fontSize) || 12 };
  const { options = {} } = config;
  const line = getComputedStyle(canvas).getPropertyValue('--ion-border-color');
  const scales = Object.entries(options.scales ?? {}).map(([axis, scale]) => [
    axis,
    {
      grace: '10%',
      ...scale,
      border: { color: line, display: axis === 'x' },
      grid: { color: line, ...scale?.grid },
      ticks: {
        font,
        color,
        maxRotation: 0,
        autoSkipPadding: 12,
        ...(axis === 'y' && { maxTicksLimit: 5, callback: valueText }),
        ...scale?.ticks,
      },
    },
  ]);
  const plugins: ChartOptions<'line'>['plugins'] = {
    ...options.plugins,
    tooltip: {
      ...options.plugins?.tooltip,
      displayColors: false,
      titleFont: font,
      bodyFont: { ...font, weight: 'bold' },
      padding: 10,
      cornerRadius: 10,
      callbacks: { label: ({ raw }) => valueText(raw) },
    },
  };
  const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches;
  return {
    ...config,
    options: {
      ...options,
      maintainAspectRatio: false,
      ...(isStill && { animation: false }),
      scales: Object.fromEntries(scales) as ChartOptions<'line'>['scales'],
      plugins,
    },
  };
}
